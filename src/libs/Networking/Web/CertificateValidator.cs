using System.Text.RegularExpressions;

namespace Kestro.WebRequest;

/// <summary>Tells which addresses the game may trust with sensitive data: HTTPS on its own domains, and this
/// machine.</summary>
public static class CertificateValidator
{
    /// <summary>Domains of the developer and its publishers. They are settings of the build.</summary>
    static readonly string[] Domains =
    [
        "quorl.example",
        "quorl-games.example",
        "pexa.example",
        "brennick.example",
        "fandra.example",
    ];

    static readonly Regex _pattern = new(
        $@"\Ahttps://([A-Za-z0-9-]+\.)*({string.Join('|', Domains.Select(Regex.Escape))})(:[0-9]*)*(/[A-Za-z0-9@\-.?=,'/\\+&;%$#_]*)?\z",
        RegexOptions.CultureInvariant | RegexOptions.NonBacktracking
    );

    public static bool IsHttpsUrlValid(string url) => _pattern.IsMatch(url) || IsThisMachine(url);

    static bool IsThisMachine(string url) =>
        Uri.TryCreate(url, UriKind.Absolute, out var uri)
        && uri is { IsLoopback: true, UserInfo: "", Scheme: "http" or "https" };
}
