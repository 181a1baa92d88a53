using System.Security.Cryptography;
using System.Text;

namespace Pexa.Platform;

public static class Fingerprint
{
    /// <summary>Stands for a secret where others may read: who knows the secret can recognise it, nobody can log in
    /// with it.</summary>
    public static string Of(string secret) =>
        secret.Length == 0 ? "" : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)), 0, 8);
}
