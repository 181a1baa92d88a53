using System.Security.Cryptography;
using System.Text;

namespace Kestro.Logs;

/// <summary>Remembers which messages have already occurred.</summary>
public sealed class LogHasher
{
    readonly HashSet<UInt128> _logged = [];

    /// <summary>Returns whether a message occurs for the first time.</summary>
    public bool Add(string message, string? trace) =>
        _logged.Add(BitConverter.ToUInt128(MD5.HashData(Encoding.UTF8.GetBytes($"{message}\n{trace}"))));
}
