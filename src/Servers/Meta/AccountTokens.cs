using System.Collections.Concurrent;
using Kestro.Networking;
using Kestro.Networking.Proto;
using Account = quibDTO.Account;

namespace Pexa.Servers;

/// <summary>Finds out whose account a login token proves.</summary>
public sealed class AccountTokens
{
    /// <summary>Prefix of the tokens of test users, for platforms whose login service doesn't exist on this machine.
    /// The test user "Ann" sends the token "test:Ann".</summary>
    public const string TestUserPrefix = "test:";
    const int MaxLoginLength = 256;

    readonly ConcurrentDictionary<AuthType, Func<string, string?>> _services = [];

    /// <summary>Lets a service check all login tokens of this account type. Tokens of test users are no longer accepted
    /// for it.</summary>
    /// <param name="loginOf">Returns the login that a token was issued to; null for a token that is unknown or has
    /// expired.</param>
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
