/*
 * Signs the player in on the platform and obtains a token for the server. authorizeOnPlatform
 * tries silently, then with the player's help, then requests the token, and reports the outcome
 * through its callback. SetToken keeps the token in _currentToken and may trigger a reconnect;
 * getVerificationToken hands it out, and ClearAuthData empties it.
 */
using Kestro.GamingService;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>The login service of a store. It first tries to sign in without asking the player, and gives a token for
/// the server.</summary>
public sealed class GooglePlayGS(
    IGamingServiceDataHolder data,
    IApplicationEventsHolder events,
    IPlatformLogin platform
) : GamingService(data, events)
{
    const string Tag = $"[{nameof(GooglePlayGS)}];";

    readonly TokenVerificator _verificator = new(VerificationOptions.Expiration);
    string _currentToken = "";

    public override string ServiceAlias => "GOOGLE_PLAY";

    public override string getAccount() => platform.UserName ?? "";

    public override bool isAuthorized() => platform.UserId != null;

    public override string GetPlayerIdentifier(string token) => platform.UserId ?? "";

    public override void ShowAchievementsUi() => platform.ShowAchievements();

    public override bool CanRetryAutoAuthorize() => false;

    /// <summary>
    /// Reading the token has a side effect: the verificator is told each time which token was
    /// handed out.
    /// </summary>
    public override string getVerificationToken()
    {
        _verificator.SetVerifiedToken(_currentToken);
        return _currentToken;
    }

    public override void ClearAuthData()
    {
        _currentToken = "";
        base.ClearAuthData();
    }

    protected override void authorizeOnPlatform(
        Action<AuthStatus> callback,
        GamingSettingsInfo settings,
        bool preferSilent
    )
    {
        Log.Info(
            $"{Tag} Starting authorize on platform. Previously authorized: [{isAuthorized()}]; Has token: [{HasVerificationToken()}]"
        );
        // Both are needed. A player who is signed in but has no token goes on to the request
        // below.
        if (isAuthorized() && HasVerificationToken())
        {
            callback(AuthStatus.Successful);
            return;
        }
        // Availability matters only for a new sign-in; a player who is signed in already may still
        // request a token.
        if (!isAuthorized() && !platform.IsAvailable)
        {
            Log.Info($"{Tag} Not auth to Google Play due to internet in not reachable");
            callback(AuthStatus.Failed);
            return;
        }
        // Defer turns an exception thrown by SignIn itself into an error of the stream, so it also
        // ends as Failed. If the silent try gives false and the manual one true, the token is
        // requested; if both give false, Refuse answers.
        Observable
            .Defer(() => platform.SignIn(isSilent: true))
            .SelectMany(isIn => isIn ? Observable.Return(true) : SignInManually())
            .SelectMany(isIn => isIn ? RequestToken() : Refuse())
            .Subscribe(
                callback,
                error =>
                {
                    Log.Exception(error);
                    callback(AuthStatus.Failed);
                }
            );
    }

    IObservable<bool> SignInManually()
    {
        Log.Info($"{Tag} Not authenticated automatically to Google play games. Start manually.");
        return platform.SignIn(isSilent: false);
    }

    static IObservable<AuthStatus> Refuse()
    {
        Log.Info($"{Tag} Not authenticated to Google play games.");
        return Observable.Return(AuthStatus.Failed);
    }

    IObservable<AuthStatus> RequestToken()
    {
        Log.Info($"{Tag} Request token.");
        // The token is stored before the status is passed on, so a callback that reads it gets the
        // new one.
        return platform.RequestServerToken().Do(token => SetToken(token ?? "")).Select(_ => AuthStatus.Successful);
    }

    void SetToken(string token)
    {
        // An unchanged token neither renews the receipt time nor causes a reconnect.
        if (token == _currentToken)
            return;
        Log.Info($"{Tag} Set new GPG token");
        _currentToken = token;
        _verificator.SaveReceiptTime();
        // An empty token is never saved as a login. A reconnect started here comes before the
        // callback of the attempt.
        if (token != "" && SavePlayerLoginData(token))
            ReconnectAction.InvokeSafe();
    }
}
