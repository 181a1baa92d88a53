using System.Collections.Concurrent;
using Kestro.Networking;
using Kestro.Networking.Proto;
using Account = quibDTO.Account;

namespace Pexa.Servers;

/// <summary>Finds out whose account a login token proves.</summary>
public sealed class AccountTokens
{
    /// <summary>Platforms have no service on this machine. Their test user "Ann" sends the token "test:Ann".</summary>
    public const string TestUserPrefix = "test:";
    const int MaxLoginLength = 256;

    readonly ConcurrentDictionary<AuthType, Func<string, string?>> _services = [];

    /// <summary>From now on only that service's tokens count for the kind of account.</summary>
    /// <param name="loginOf">The login that a token was issued to; null for one that is unknown or has run out.</param>
    public void AddService(AuthType type, Func<string, string?> loginOf) => _services[type] = loginOf;

    internal Account? Verify(AuthToken token, string sessionToken)
    {
        var login = token.Type switch
        {
            AuthType.None => null,
            AuthType.Device => DeviceLogin(token.Data, sessionToken),
            _ => _services.GetValueOrDefault(token.Type, TestUser)(token.Data),
        };
        return login is { Length: > 0 and <= MaxLoginLength }
            ? new Account { AuthType = token.Type, Login = login }
            : null;
    }

    static string? TestUser(string token) =>
        token.StartsWith(TestUserPrefix, StringComparison.Ordinal) ? token[TestUserPrefix.Length..] : null;

    static string? DeviceLogin(string token, string sessionToken)
    {
        var data = ClientJson.Parse(token);
        var login = data?.Text("login");
        return login != null && data!.Text("password") == SFSProtocol.CreateAuthPassword(sessionToken, login)
            ? login
            : null;
    }
}
