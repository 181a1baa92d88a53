using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.GamingService;

/// <summary>Time settings of a gaming service, in milliseconds.</summary>
public class GamingSettingsInfo
{
    public float TokenUpdatePeriod { get; init; } = 1_800_000;
    public float AuthorizeTimeout { get; init; } = 30_005;
    public virtual float authorizeTimeout => AuthorizeTimeout;
}

/// <summary>Data that a gaming service stores between runs.</summary>
public interface IGamingServiceDataHolder
{
    string LoginIdentifier { get; set; }
    bool ShouldSkipGamingAuth { get; set; }
    bool TriedFullLogin { get; set; }
}

/// <summary>Additional login of the player with a gaming service, besides that of their device. Only one attempt runs
/// at a time; callers that arrive meanwhile are told its result too. This base class stands for platforms without such
/// a service, so each attempt fails at once.</summary>
public partial class GamingService(
    IGamingServiceDataHolder gamingServiceDataHolder,
    IApplicationEventsHolder applicationEventsHolder,
    ISocialPlatform? socialPlatform = null
)
{
    Action<AuthStatus>? _callback;
    ActiveAppTimer? _timeoutTimer;
    bool _callbackRunned;

    public enum AuthStatus
    {
        Successful,
        Failed,
        Timeout,
    }

    /// <summary>Whether the last login at the meta server contained a token of this service.</summary>
    public bool gamingIdentifierSent { get; set; }
    public bool LastLoginFailed { get; private set; }
    public virtual string? ServiceAlias => null;

    /// <summary>Action to run when the service reports a different player.</summary>
    protected Action? ReconnectAction { get; private set; }

    public virtual bool TriedFullLogin
    {
        get => gamingServiceDataHolder.TriedFullLogin;
        set => gamingServiceDataHolder.TriedFullLogin = value;
    }

    public bool shouldSkipGamingAuth
    {
        get => gamingServiceDataHolder.ShouldSkipGamingAuth;
        set => gamingServiceDataHolder.ShouldSkipGamingAuth = value;
    }

    public string loginIdentifier
    {
        get => gamingServiceDataHolder.LoginIdentifier;
        set
        {
            if (value != loginIdentifier && !string.IsNullOrEmpty(loginIdentifier))
                Log.Warning("GamingIdentifier changed"); // either id may be all that it takes to log in
            gamingServiceDataHolder.LoginIdentifier = value;
        }
    }

    public void authorize(Action<AuthStatus> callback, GamingSettingsInfo settings, bool preferSilent)
    {
        if (_callback != null)
        {
            _callback += callback;
            _timeoutTimer?.SetCooldown(settings.authorizeTimeout / 1000);
            return;
        }
        _callbackRunned = false;
        _callback = callback;
        StopTimeout();
        StartCallbackTimeout(settings);
        authorizeOnPlatform(FinishLogin, settings, preferSilent);
    }

    public void RemoveAuthorizeListener(Action<AuthStatus> callback) => _callback -= callback;

    public virtual void CheckIsAuthenticatedAccountChange(Action<bool?> callback) { }

    public virtual void UpdateTokenForced() { }

    public virtual string getAccount() => "";

    public virtual bool isAuthorized() => false;

    public virtual void logout() { }

    /// <summary>Returns the token with which the meta server can verify the player.</summary>
    public virtual string getVerificationToken() => "";

    public bool HasVerificationToken() => !string.IsNullOrEmpty(getVerificationToken());

    public virtual string GetPlayerIdentifier(string token) => "";

    public virtual void SetExtraData(params object?[] data) { }

    public virtual bool CanRetryAutoAuthorize() => true;

    public virtual bool ShouldSkipAuth() => shouldSkipGamingAuth;

    public void SetReconnectAction(Action action) => ReconnectAction = action;

    public void ClearReconnectAction() => ReconnectAction = null;

    public virtual void ClearAuthData()
    {
        loginIdentifier = "";
        shouldSkipGamingAuth = false;
        gamingIdentifierSent = false;
        TriedFullLogin = false;
    }

    public bool SavePlayerLoginData(string token) => SaveLoginIdentifier(GetPlayerIdentifier(token));

    /// <summary>Saves the id of the player. Returns whether it is a different player than before.</summary>
    public bool SaveLoginIdentifier(string? newId)
    {
        Log.Info("GamingService: SaveLoginIdentifier call");
        if (string.IsNullOrEmpty(newId) || newId == loginIdentifier)
            return false;
        Log.Info("Different Player IDs. Clearing gaming service data.");
        loginIdentifier = newId;
        shouldSkipGamingAuth = false;
        return true;
    }

    /// <summary>Cancels the current attempt without calling its callbacks.</summary>
    public void CleanUp()
    {
        _callback = null;
        StopTimeout();
        CleanUpOnPlatform();
    }

    protected virtual void authorizeOnPlatform(
        Action<AuthStatus> callback,
        GamingSettingsInfo settings,
        bool preferSilent
    ) => callback(AuthStatus.Failed);

    protected virtual void CleanUpOnPlatform() { }

    protected virtual void StartCallbackTimeout(GamingSettingsInfo settings) =>
        _timeoutTimer = new ActiveAppTimer(
            () => FinishLogin(AuthStatus.Timeout),
            settings.authorizeTimeout / 1000,
            applicationEventsHolder
        );

    void FinishLogin(AuthStatus status)
    {
        if (_callbackRunned)
            return;
        if (status == AuthStatus.Timeout)
            Log.Warning("Gaming service auth failed with timeout");
        else
            TriedFullLogin = true;
        LastLoginFailed |= status == AuthStatus.Failed;
        if (status == AuthStatus.Successful)
            LoadAchivements();

        var listeners = _callback;
        _callbackRunned = true;
        _callback = null;
        StopTimeout();
        listeners.InvokeSafe(status);
    }

    void StopTimeout()
    {
        _timeoutTimer?.Dispose();
        _timeoutTimer = null;
    }
}
