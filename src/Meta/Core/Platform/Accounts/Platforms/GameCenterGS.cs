using Kestro.GamingService;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>A login service of an operating system that may ask the player only once in each run. Its token is a JSON
/// object.</summary>
public sealed class GameCenterGS(
    IGamingServiceDataHolder data,
    IApplicationEventsHolder events,
    IPlatformLogin platform
) : GamingService(data, events)
{
    readonly IosVerificationGetter _verificationGetter = new(platform);
    bool _wasAutorized;

    public override string ServiceAlias => "GAME_CENTER";

    public override string getAccount() => platform.UserName ?? "";

    public override bool isAuthorized() => platform.UserId != null;

    public override void logout() => _verificationGetter.ClearTokenCache();

    public override void ShowAchievementsUi() => platform.ShowAchievements();

    public override bool ShouldSkipAuth() => base.ShouldSkipAuth() || LastLoginFailed;

    public override string getVerificationToken()
    {
        var token = _verificationGetter.GetVerificationToken();
        SavePlayerLoginData(token);
        return token;
    }

    public override string GetPlayerIdentifier(string token)
    {
        try
        {
            return JObject.Parse(token)["player_id"]?.ToString() ?? "";
        }
        catch (JsonException)
        {
            return "";
        }
    }

    protected override void CleanUpOnPlatform() => _verificationGetter.Cleanup();

    protected override void authorizeOnPlatform(
        Action<AuthStatus> callback,
        GamingSettingsInfo settings,
        bool preferSilent
    )
    {
        if (_wasAutorized)
        {
            Finish();
            return;
        }
        Observable
            .Defer(() => platform.SignIn(isSilent: false))
            .Do(_ => { }, error => Log.Exception(error))
            .Catch(Observable.Return(false))
            .Subscribe(isIn =>
            {
                if (isIn)
                    Log.Info($"Authentication successful\nUsername: {platform.UserName}\nUser ID: {platform.UserId}");
                _wasAutorized = true;
                Finish();
            });

        void Finish()
        {
            if (isAuthorized())
                RequestVerification(() => callback(AuthStatus.Successful));
            else
                callback(AuthStatus.Failed);
        }
    }

    void RequestVerification(Action then) =>
        _verificationGetter.RequestVerification(() =>
        {
            // The login is saved before the callback is called, because the callback reads the token, which saves it
            // too. After that the player would no longer count as another one.
            var isAnotherPlayer = SavePlayerLoginData(_verificationGetter.GetVerificationToken());
            then.InvokeSafe();
            if (isAnotherPlayer)
                ReconnectAction.InvokeSafe();
        });
}

/// <summary>Requests the token that proves the player's identity. Callers who ask while a request is running share its
/// result.</summary>
public sealed class IosVerificationGetter(IPlatformLogin platform)
{
    string? _tokenCache;
    Action? _onJsonFinishCallbacks;
    IDisposable? _request;

    public string GetVerificationToken() => _tokenCache ?? "";

    public void ClearTokenCache() => _tokenCache = null;

    public void RequestVerification(Action onFinish)
    {
        if (_tokenCache != null)
        {
            onFinish();
            return;
        }
        var isUnderWay = _onJsonFinishCallbacks != null;
        _onJsonFinishCallbacks += onFinish;
        if (isUnderWay)
            Log.Warning("_GameCenterBridge was already created, adding extra callback to the already created one");
        else
            _request = platform.RequestServerToken().Subscribe(OnJsonFinish);
    }

    /// <summary>Stops the request. Callers who are still waiting aren't notified.</summary>
    public void Cleanup()
    {
        _onJsonFinishCallbacks = null;
        _request?.Dispose();
    }

    void OnJsonFinish(string? json)
    {
        _tokenCache = json;
        var waiting = _onJsonFinishCallbacks;
        Cleanup();
        waiting.InvokeSafe();
    }
}

/// <summary>The platform's button for its own player menu. All methods do nothing if the platform has no such button,
/// or if nobody is signed in.</summary>
public sealed class GCAccessPoint(IPlatformLogin login, IPlatformAccessPoint? accessPoint = null)
{
    public bool IsSupported => Point != null;

    IPlatformAccessPoint? Point => login.UserId != null ? accessPoint : null;

    public void ShowAccessPoint(int location)
    {
        Point?.Corner = location;
        Point?.IsVisible = true;
    }

    public void HideAccessPoint() => Point?.IsVisible = false;

    public void ShowHighlights(bool visible) => Point?.ShowsHighlights = visible;

    public bool IsPresentingGameCenter() => Point?.IsOpen == true;

    public bool IsVisible() => Point?.IsVisible == true;

    public void Trigger() => Point?.Open();
}
