using System.Security.Cryptography;
using System.Text;

namespace Pexa.Platform;

public static class Fingerprint
{
    /// <summary>Returns a short hash that identifies a secret in logs and archives. Those who know the secret can
    /// recognise it, but nobody can log in with it.</summary>
    public static string Of(string secret) =>
        secret.Length == 0 ? "" : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)), 0, 8);
}
