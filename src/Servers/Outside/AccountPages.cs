using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Web;
using Kestro.Encryption;
using Kestro.Networking.Proto;
using Newtonsoft.Json;

namespace Pexa.Servers;

/// <summary>Stands in for the maker's account service. An account is just a name and needs no password. Tokens are
/// signed instead of stored, so they stay valid when the server restarts.</summary>
public sealed class AccountPages
{
    const string GameRedirect = "glimmerfen.oauth:/oauth2/quorl";
    const string Access = "a",
        Refresh = "r";
    const int MaxNameLength = 64;
    static readonly TimeSpan AccessLifetime = TimeSpan.FromHours(1),
        RefreshLifetime = TimeSpan.FromDays(30);

    readonly byte[] _key = LocalKeys.Get("account-tokens", 32);
    readonly ServerClock _clock;

    public AccountPages(MetaServer server)
    {
        _clock = server.Clock;
        server.Pages.Map("id", Serve);
        server.Tokens.AddService(AuthType.Quorl, token => LoginOf(token, Access));
    }

    /// <summary>Simulates a failure of the service.</summary>
    public bool IsDown { get; set; }

    /// <summary>Returns the token that a player gets who signs in under this name.</summary>
    public AuthToken TokenFor(string name) =>
        new() { Type = AuthType.Quorl, Data = Issue(Access, name, AccessLifetime) };

    long Now => _clock.Now;

    static PageAnswer Refusal(int status, string text) =>
        PageAnswer.Page("Not signed in", text) with
        {
            Status = status,
        };

    /// <summary>Whether this redirect address belongs to the game. Tokens are sent nowhere else.</summary>
    static bool BelongsToTheGame([NotNullWhen(true)] string? redirect) =>
        redirect == GameRedirect
        || Uri.TryCreate(redirect, UriKind.Absolute, out var uri)
            && uri is { Scheme: "http", IsLoopback: true, Query: "" };

    PageAnswer Serve(PageRequest request) =>
        IsDown
            ? Refusal(503, "The account service is having a nap.")
            : request.Rest switch
            {
                "login" => SignIn(request),
                "api/auth/refresh" => Renew(request),
                _ => PageAnswer.NotFound,
            };

    PageAnswer SignIn(PageRequest request)
    {
        var redirect = request.Query["redirect_url"];
        if (!BelongsToTheGame(redirect))
            return Refusal(400, "Sign in from within the game.");
        if (request.Method != "POST")
            return PageAnswer.Page(
                "Quorl ID",
                "Type any name. The same name is the same account.",
                "Sign in",
                field: "name"
            );

        var name = HttpUtility.ParseQueryString(Encoding.UTF8.GetString(request.Body))["name"]?.Trim();
        if (name is not { Length: > 0 and <= MaxNameLength })
            return Refusal(400, "That is no name.");
        var next =
            $"{redirect}?atk={Issue(Access, name, AccessLifetime)}&rtk={Issue(Refresh, name, RefreshLifetime)}&refreshExpiresIn={(long)RefreshLifetime.TotalMilliseconds}";
        return request.Headers["Accept"] == "text/plain"
            ? new PageAnswer(Encoding.UTF8.GetBytes(next), "text/plain")
            : new PageAnswer([], "text/plain", 303, next);
    }

    PageAnswer Renew(PageRequest request)
    {
        if (
            request.Headers["Authorization"]?.Split(' ') is not ["Bearer", var token]
            || LoginOf(token, Refresh) is not { } name
        )
            return Refusal(401, "Sign in again.");
        var tokens = new
        {
            atk = Issue(Access, name, AccessLifetime),
            rtk = Issue(Refresh, name, RefreshLifetime),
            refreshExpiresIn = (long)RefreshLifetime.TotalMilliseconds,
        };
        return new PageAnswer(Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(tokens)), "application/json");
    }

    /// <summary>Creates a signed token. It has four parts, which are separated by dots: its kind, the login, the time
    /// at which it expires, and the signature.</summary>
    string Issue(string kind, string name, TimeSpan lifetime)
    {
        var login = Convert.ToHexString(Encoding.UTF8.GetBytes(name.ToLowerInvariant()));
        var content = $"{kind}.{login}.{Now + (long)lifetime.TotalMilliseconds}";
        return $"{content}.{Signature(content)}";
    }

    /// <summary>Returns the login of a token; null if the token is of another kind, forged or expired.</summary>
    string? LoginOf(string token, string kind) =>
        token.Split('.') is [var tokenKind, var login, var end, var signature]
        && tokenKind == kind
        && CryptographicOperations.FixedTimeEquals(
            Encoding.UTF8.GetBytes(signature),
            Encoding.UTF8.GetBytes(Signature($"{kind}.{login}.{end}"))
        )
        && long.Parse(end, CultureInfo.InvariantCulture) >= Now
            ? Encoding.UTF8.GetString(Convert.FromHexString(login))
            : null;

    string Signature(string content) => Convert.ToHexString(HMACSHA256.HashData(_key, Encoding.UTF8.GetBytes(content)));
}
