/*
 * Keeps the sign-in state in memory and derives it from PlayerId alone; Initialize must run before
 * SignInAnonymously.
 */
using System.Security.Cryptography;

namespace Pexa.Matchmaking.Hosted;

/// <summary>Stands in for the sign-in service of the hosted matchmaking. Everybody who signs in gets a random
/// id.</summary>
public sealed class MemoryAuthenticationService : IHostedAuthenticationService
{
    public bool IsInitialized { get; private set; }
    public bool IsSignedIn => PlayerId != "";
    public bool IsTokenExpired => false;
    public string PlayerId { get; private set; } = "";

    public Task Initialize(string? environmentName, string? profileName)
    {
        IsInitialized = true;
        return Task.CompletedTask;
    }

    public Task SignInAnonymously()
    {
        // The error is carried by the task, so it appears when the task is awaited.
        if (!IsInitialized)
            return Task.FromException(new InvalidOperationException("The hosted services are not initialised."));
        // Signing in again keeps the id until SignOut. The 12 counts hex digits, not bytes.
        if (!IsSignedIn)
            PlayerId = RandomNumberGenerator.GetHexString(12, lowercase: true);
        return Task.CompletedTask;
    }

    public void SignOut() => PlayerId = "";
}
