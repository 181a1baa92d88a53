using System.Security.Cryptography;
using System.Text;
using Kestro.Maths;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Kestro.Json;

/// <summary>A JSON object with a checksum as its last member. Encryption alone lets some damage through as other values.</summary>
public static class SealedJson
{
    const string Checksum = "$checksum";

    public static string Write(JObject data) => new JObject(data) { [Checksum] = ChecksumOf(data) }.ToString();

    /// <summary>Throws for a damaged text. One without a checksum is taken as it is.</summary>
    public static JObject Read(string text)
    {
        var data = JsonHelper.ParseVerbatim(text);
        var written = data[Checksum]?.ToString();
        if (data.Remove(Checksum) && written != ChecksumOf(data))
            throw new JsonException("Its checksum is wrong.");
        return data;
    }

    static string ChecksumOf(JObject data) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(data.ToString(Formatting.None))), 0, 8);
}
