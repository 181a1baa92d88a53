/*
 * Ties an optional login service to the session. Initialize watches the service's state in each
 * frame and saves the login found in each player that the server sends. A sign-in arms OnResume,
 * which then runs whenever the program is resumed and either checks for a changed account or tries
 * to sign in again. A successful attempt there restarts the connection, and so does the reconnect
 * action given to the service. Dispose detaches all of this.
 */
using Kestro.GamingService;
using Kestro.Networking.Proto;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>Updates the main login service when the player is loaded, and when the program is resumed. Without such a
/// service it does nothing.</summary>
public sealed class PexaGamingServiceHandler(
    PexaNetworkChainObserver networkChainObserver,
    IApplicationEventsHolder applicationEventsHolder,
    GamingSettingsInfo gamingSettingsInfo,
    IConnectionRestarter connectionRestarter,
    GamingService? gamingService = null
) : IInitializable, IDisposable
{
    readonly CompositeDisposable _disposable = [];

    /// <summary>Whether the last attempt signed the player in without an account of the main service, as guests are.
    /// Another attempt would change nothing then.</summary>
    bool _isSignedInAsGuest;

    public void Initialize()
    {
        if (gamingService == null)
            return;
        gamingService.SetReconnectAction(() => connectionRestarter.RestartConnection("Gaming data updated", true));
        // Only changes to true get through: the states false, true, true, false, true call
        // OnSignedIn twice.
        _disposable.Add(
            Streams
                .EveryFrame.Select(_ => gamingService.isAuthorized())
                .DistinctUntilChanged()
                .Where(isAuthorized => isAuthorized)
                .Subscribe(_ => OnSignedIn())
        );
        _disposable.Add(
            networkChainObserver.PlayerReceived.Subscribe(player => gamingService.SaveLoginIdentifier(LoginOf(player)))
        );
    }

    public void Dispose()
    {
        applicationEventsHolder.OnApplicationResumeEvent -= OnResume;
        gamingService?.ClearReconnectAction();
        gamingService?.CleanUp();
        _disposable.Dispose();
    }

    /// <summary>
    /// An entry without an account fails the pattern and is skipped. If no entry matches, the
    /// result is null.
    /// </summary>
    static string? LoginOf(pexaDTO.ExtendedPlayer player) =>
        player.AllAccounts.FirstOrDefault(owned => owned.Account is { AuthType: not AuthType.SystemId })?.Account.Login;

    void OnSignedIn()
    {
        _isSignedInAsGuest = false;
        // Removing the handler first keeps it subscribed just once, however often the player signs
        // in. Removing an absent handler does nothing.
        applicationEventsHolder.OnApplicationResumeEvent -= OnResume;
        applicationEventsHolder.OnApplicationResumeEvent += OnResume;
    }

    void OnResume()
    {
        if (gamingService!.isAuthorized())
            gamingService.CheckIsAuthenticatedAccountChange(OnAccountChecked);
        else if (!_isSignedInAsGuest)
            gamingService.authorize(OnAuthorized, gamingSettingsInfo, preferSilent: true);
    }

    void OnAccountChecked(bool? hasChanged)
    {
        // Null is treated like false, so only a definite change discards the auth data.
        if (hasChanged != true)
            return;
        gamingService!.ClearAuthData();
        gamingService.UpdateTokenForced();
    }

    void OnAuthorized(GamingService.AuthStatus status)
    {
        if (status != GamingService.AuthStatus.Successful)
            return;
        // Success without authorization means a guest. This stops further attempts on resume until
        // OnSignedIn resets it.
        _isSignedInAsGuest = !gamingService!.isAuthorized();
        connectionRestarter.RestartConnection("Auth by GamingServiceAuthWatcher", false);
    }
}
