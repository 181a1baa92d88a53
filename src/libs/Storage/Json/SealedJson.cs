using System.Security.Cryptography;
using System.Text;
using Kestro.Maths;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Kestro.Json;

/// <summary>A JSON object with a checksum as its last member. Encryption alone lets some damage through as other
/// values.</summary>
public static class SealedJson
{
    const string Checksum = "$checksum";

    /// <summary>What bytes that are no UTF-8 are read as: a block that was decrypted wrongly is full of them.</summary>
    const char Unreadable = '\uFFFD';

    public static string Write(JObject data) => new JObject(data) { [Checksum] = ChecksumOf(data) }.ToString();

    /// <summary>Throws for a damaged text. One without a checksum is taken as it is, if it is text at all.</summary>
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
