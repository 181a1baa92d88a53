using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;

namespace Kestro.Networking;

/// <summary>Packs messages for the way, and knows what every login is made of.</summary>
public abstract class AbstractProtocol<TEnvelope>
{
    public abstract TEnvelope GetCommonInt64(long value);
    public abstract TEnvelope GetCommonInt32(int value);
    public abstract TEnvelope GetCommonStr(string value);
    public abstract TEnvelope GetEmpty();
    public abstract TEnvelope PackObject(IMessage message);
    public abstract LoginRequest GetLoginRequest(
        string? sessionToken,
        string deviceID,
        int version,
        JObject? extraData,
        string[]? ignoredSystemIds
    );

    /// <summary>By the clock on the player's wall, its time zone included.</summary>
    public static Timestamp GetTimestamp() =>
        new() { Value = (long)(DateTime.Now - DateTime.UnixEpoch).TotalMilliseconds };

    public static AuthToken getPrimaryAuthData(string login, string password) =>
        new()
        {
            Type = AuthType.Device,
            Data = new JObject { ["login"] = login, ["password"] = password }.ToString(Formatting.None),
        };

    /// <summary>What the server expects: it holds for this session only.</summary>
    public static string CreateAuthPassword(string? sessionToken, string data) =>
        Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(sessionToken + data)));
}
