/*
 * Runs the login attempt for the maker's account and holds its current token. authorizeOnPlatform
 * tries the silent flag, then a refresh of the stored token, then the guest flag, and at last
 * leaves the choice to the sign-in screens. Tokens from the screens arrive through eventsProvider
 * and end in Succeed, as refreshed ones do, while guests are handed to the secondary service. The
 * two flags live in the non-removable storage, and the refresh token in a storage of its own.
 */
using Kestro.GamingService;
using Kestro.Networking.Proto;
using Quorl;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>Signs the player in to the maker's account. If the account is linked to the device, this happens silently;
/// otherwise by the stored token; otherwise the player is asked and may play as a guest.</summary>
public sealed class QuorlIdGameService(
    IQuorlIdEventsProvider eventsProvider,
    ISecondaryGameService secondaryGamingService,
    INonRemovableStorage nonRemovableStorage,
    QuorlIdRefreshTokenStorage refreshTokenStorage,
    PlayerPrefsBase prefs,
    IApplicationEventsHolder applicationEventsHolder
)
    : GamingService(new PexaGamingServiceDataHolder(prefs, "quorlId"), applicationEventsHolder),
        IQuorlIdGameService,
        IDisposable
{
    public const string SILENT_LOGIN_KEY = "silent_login";
    public const string GUEST_LOGIN_KEY = "guest_login";

    /// <summary>
    /// Holds the subscriptions of the latest attempt. Between attempts it is cleared and not
    /// disposed, because a disposed collection would at once dispose whatever is added to it.
    /// </summary>
    readonly CompositeDisposable _eventsDisposable = [];
    /// <summary>
    /// Filled only by Succeed. The silent path leaves it as it is, and a start as guest empties it.
    /// </summary>
    QuorlIdToken? _quorlIdToken;

    public bool IsSilentLogin() => nonRemovableStorage.Get<bool>(SILENT_LOGIN_KEY);

    public bool IsGuestLogin() => nonRemovableStorage.Get<bool>(GUEST_LOGIN_KEY);

    public override bool isAuthorized() => HasVerificationToken();

    public override string getVerificationToken() => _quorlIdToken?.atk ?? "";

    public AuthToken GetAuthToken()
    {
        if (!isAuthorized())
            Log.Error("[QuorlId] GetAuthToken but not authorized");
        return new AuthToken { Type = AuthType.Quorl, Data = getVerificationToken() };
    }

    public void CancelAuthorize()
    {
        Log.Info("[QuorlId] CancelAuthorize");
        // Unlike logout, this keeps both flags, so a guest stays a guest in the next attempt.
        ForgetTokens();
    }

    public override void logout()
    {
        Log.Info("[QuorlId] logout");
        ForgetTokens();
        // If the flags stayed set, the next attempt would go in silently or as a guest instead of
        // asking the player.
        StoreFlag(SILENT_LOGIN_KEY, false);
        StoreFlag(GUEST_LOGIN_KEY, false);
    }

    public void ConfirmQuorlIdLogin()
    {
        Log.Info("[QuorlId] Save silent login");
        // The next attempt tests this flag before the stored token, so the refresh token is no
        // longer needed and can go.
        StoreFlag(SILENT_LOGIN_KEY, true);
        CleanRefreshToken();
    }

    public void CleanRefreshToken() => refreshTokenStorage.CleanQuorlIdRtk();

    public override void LoadAchivements() { }

    public override void ReportAchivementComplete(string id) { }

    public void Dispose() => _eventsDisposable.Dispose();

    /// <summary>Sets no timeout, because the player may take as long as they like.</summary>
    protected override void StartCallbackTimeout(GamingSettingsInfo settings) { }

    protected override void authorizeOnPlatform(
        Action<AuthStatus> callback,
        GamingSettingsInfo settings,
        bool preferSilent
    )
    {
        // Ends the subscriptions of the previous attempt. Otherwise one result would run Succeed
        // for both attempts and call both callbacks.
        _eventsDisposable.Clear();

        // This subscription lasts longer than the attempt, because the player may sign in later from the settings.
        _eventsDisposable.Add(eventsProvider.OnReceiveResult.Subscribe(OnResult));
        // The order decides: with the silent flag set, even a valid stored token isn't refreshed,
        // and the guest flag counts only when there is no usable token.
        if (IsSilentLogin())
        {
            Log.Info("[QuorlId] Silent login");
            callback(AuthStatus.Successful);
        }
        else if (refreshTokenStorage.HasValidToken())
            _eventsDisposable.Add(refreshTokenStorage.RefreshToken().Subscribe(Succeed, OnRefreshError));
        else
            StartWithoutToken();

        void OnResult(QuorlIdResult result)
        {
            // A cancelled sign-in changes nothing and doesn't call the callback. The attempt stays
            // open for another result or for the guest event.
            if (result.Token != null)
                Succeed(result.Token);
            else if (result.ErrorMessage != QuorlIdErrorMessage.UserCanceled)
                Log.Error($"[QuorlId] Error result with message: {result.ErrorMessage}");
        }

        void OnRefreshError(Exception error)
        {
            Log.Info($"[QuorlId] Refresh token error {error.Message}");
            // A failed refresh isn't reported as a failed login; the attempt goes on as if no
            // token had been stored.
            StartWithoutToken();
        }

        void StartWithoutToken()
        {
            if (IsGuestLogin())
            {
                StartAsGuest();
                return;
            }
            Log.Info("[QuorlId] Start manual login");
            // Subscribing has to come before publishing. A screen that answers AutoSignInFailed
            // with Guest at once would otherwise go unheard, since events aren't repeated.
            _eventsDisposable.Add(
                eventsProvider
                    .OnEvent.Where(signInEvent => signInEvent == QuorlIdEvent.Guest)
                    .Subscribe(_ => StartAsGuest())
            );
            eventsProvider.PublishEvent(QuorlIdEvent.AutoSignInFailed);
        }

        void StartAsGuest()
        {
            Log.Info("[QuorlId] Start as Guest");
            _quorlIdToken = null;
            shouldSkipGamingAuth = true;
            // Stored before the secondary service answers, so the next attempt without a token
            // starts as guest even if this one fails.
            StoreFlag(GUEST_LOGIN_KEY, true);
            secondaryGamingService.GamingService.authorize(
                status =>
                {
                    shouldSkipGamingAuth |= status != AuthStatus.Successful;
                    callback(status);
                },
                settings,
                preferSilent
            );
        }

        // May run after StartAsGuest, when a guest signs in later, and then calls the callback of
        // the same attempt again.
        void Succeed(QuorlIdToken token)
        {
            Log.Info("[QuorlId] Success login");
            // The token and the flag are in place before the callback runs, so it can read them.
            // The screens are told last.
            _quorlIdToken = token;
            refreshTokenStorage.SetToken(token);
            shouldSkipGamingAuth = false;
            callback(AuthStatus.Successful);
            eventsProvider.PublishEvent(QuorlIdEvent.SignInFinished);
        }
    }

    /// <summary>Discards all tokens. With the stored token, the next start would sign in again and ask what the player
    /// has just declined.</summary>
    void ForgetTokens()
    {
        _quorlIdToken = null;
        CleanRefreshToken();
    }

    void StoreFlag(string key, bool value)
    {
        // An unchanged flag causes no write and no save.
        if (nonRemovableStorage.Get<bool>(key) == value)
            return;
        nonRemovableStorage.Add(key, value);
        nonRemovableStorage.Save();
    }
}
