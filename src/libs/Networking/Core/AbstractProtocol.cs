using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;

namespace Kestro.Networking;

/// <summary>Wraps messages for transport and creates the login data.</summary>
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

    /// <summary>Returns the time of the player's system clock, including its time zone.</summary>
    public static Timestamp GetTimestamp() =>
        new() { Value = (long)(DateTime.Now - DateTime.UnixEpoch).TotalMilliseconds };

    public static AuthToken getPrimaryAuthData(string login, string password) =>
        new()
        {
            Type = AuthType.Device,
            Data = new JObject { ["login"] = login, ["password"] = password }.ToString(Formatting.None),
        };

    /// <summary>Returns the password hash that the server expects. It is only valid for this session.</summary>
    public static string CreateAuthPassword(string? sessionToken, string data) =>
        Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(sessionToken + data)));
}
