using System.Security.Cryptography;
using System.Text;
using Kestro.Maths;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Kestro.Json;

/// <summary>Reads and writes JSON objects with a checksum as their last member. It detects damaged files, which
/// encryption alone may decrypt to wrong values.</summary>
public static class SealedJson
{
    const string Checksum = "$checksum";

    /// <summary>Character that replaces invalid UTF-8 bytes. A block that was decrypted wrongly contains many of
    /// them.</summary>
    const char Unreadable = '\uFFFD';

    public static string Write(JObject data) => new JObject(data) { [Checksum] = ChecksumOf(data) }.ToString();

    /// <summary>Parses an object and verifies its checksum. Throws if it is wrong. An object without a checksum is
    /// accepted if the text is readable.</summary>
    public static JObject Read(string text)
    {
        var data = JsonHelper.ParseVerbatim(text);
        var written = data[Checksum]?.ToString();
        var isDamaged = data.Remove(Checksum) ? written != ChecksumOf(data) : text.Contains(Unreadable);
        if (isDamaged)
            throw new JsonException("Its checksum is wrong.");
        return data;
    }

    static string ChecksumOf(JObject data) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(data.ToString(Formatting.None))), 0, 8);
}
