/*
 * Signs the player in to the hosted service anonymously and presents the result as a
 * PlayerProfile. SignIn initializes the service with the environment and a cleaned profile name
 * from the options before it signs in, and LocalPlayer can be read only after that.
 */
using System.Globalization;
using Engine.Hosting;

namespace Pexa.Matchmaking.Hosted;

/// <summary>The sign-in service of the hosted matchmaking.</summary>
public interface IHostedAuthenticationService
{
    bool IsInitialized { get; }
    bool IsSignedIn { get; }
    bool IsTokenExpired { get; }
    string PlayerId { get; }

    Task Initialize(string? environmentName, string? profileName);
    Task SignInAnonymously();

    /// <summary>Signs out and forgets the credentials, so that the next sign-in creates another player.</summary>
    void SignOut();
}

/// <param name="environment">Returns the name of the environment. It is called each time, because the settings may be
/// replaced.</param>
public sealed class AuthenticationOptions(IPlayerIdProvider player, Func<string?> environment)
{
    public string? Environment => environment();
    public string? ProfileName { get; set; } = player.PlayerId.ToString(CultureInfo.InvariantCulture);
}

public sealed class EngineAuthentication(IHostedAuthenticationService service, AuthenticationOptions options)
    : IPlayerAuthentication
{
    /// <summary>
    /// Built on the first read of LocalPlayer while signed in, then reused.
    /// </summary>
    PlayerProfile? _profile;

    /// <summary>
    /// Initialization is checked first, so the service isn't asked about a session before it is set
    /// up.
    /// </summary>
    public bool IsSignedIn => service.IsInitialized && service.IsSignedIn;

    public PlayerProfile LocalPlayer =>
        IsSignedIn
            ? _profile ??= new(options.ProfileName ?? "default", service.PlayerId)
            : throw new InvalidOperationException(
                "You are not signed in to the Authentication Service. Please sign in."
            );

    public Task Init()
    {
        // A blank environment or profile name is passed on as null.
        var environment = string.IsNullOrWhiteSpace(options.Environment) ? null : options.Environment;
        if (string.IsNullOrWhiteSpace(options.ProfileName))
            return service.Initialize(environment, null);

        // Keeps ASCII letters, digits, spaces and hyphens: "Ann_7!" becomes "Ann7". The result is
        // written back to the options, so LocalPlayer reports the same name that the service
        // received.
        options.ProfileName = string.Concat(
            options.ProfileName.Where(c => char.IsAsciiLetterOrDigit(c) || c is ' ' or '-')
        );
        Log.Info($"[Auth] set profile: {options.ProfileName}");
        return service.Initialize(environment, options.ProfileName);
    }

    /// <summary>
    /// Without a session this initializes and signs in; with an expired token it only signs in
    /// again; with a valid one it does neither.
    /// </summary>
    public async Task SignIn()
    {
        Log.Info("[Auth] SignIn");
        if (!IsSignedIn)
        {
            await Init();
            await service.SignInAnonymously();
        }
        else if (service.IsTokenExpired)
        {
            Log.Info("[Auth] Player token expired, signing in again");
            await service.SignInAnonymously();
        }
        // Reading LocalPlayer also acts as a check: it throws if the service still reports no
        // session.
        Log.Info($"[Auth] Signed into Engine Services as {LocalPlayer}");
    }
}
