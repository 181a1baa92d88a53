using Kestro.GamingService;
using Quorl;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>The login through the social network.</summary>
public sealed class FacebookGamingService(
    IGamingServiceDataHolder data,
    IApplicationEventsHolder events,
    FacebookHandler handler,
    PlayerPrefsBase prefs
) : GamingService(data, events)
{
    const string FB_LOGIN_CNT_TAG = "FBLoginCounts";
    const int RunsThatAsk = 3;

    int? _cashedFBCounter;

    /// <summary>Whether the player needn't be asked to log in. It is false once in each of the first three runs of the
    /// program.</summary>
    public override bool TriedFullLogin
    {
        get
        {
            if (_cashedFBCounter is not { } count)
                return !CountThisRun();
            if (!prefs.HasKey(FB_LOGIN_CNT_TAG))
                prefs.SetInt(FB_LOGIN_CNT_TAG, count, saveNow: true);
            return true;
        }
        set { }
    }

    public override string getAccount() => handler.Email;

    public override bool isAuthorized() => handler.IsLoggedIn();

    public override void logout() => handler.Logout();

    public override string getVerificationToken() =>
        isAuthorized() ? $"{{\"access_token\": {handler.GetToken()}}}" : "";

    protected override void authorizeOnPlatform(
        Action<AuthStatus> callback,
        GamingSettingsInfo settings,
        bool preferSilent
    ) => handler.Login(isIn => callback(isIn ? AuthStatus.Successful : AuthStatus.Failed), preferSilent: false);

    /// <summary>Counts this run. Returns whether the player is asked in it.</summary>
    bool CountThisRun()
    {
        _cashedFBCounter = prefs.GetInt(FB_LOGIN_CNT_TAG, 1);
        Log.Info($"[FBCounter] {_cashedFBCounter}");
        if (_cashedFBCounter > RunsThatAsk)
        {
            Log.Info("[FBCounter] > 3 = silentLogin");
            return false;
        }
        _cashedFBCounter++;
        prefs.SetInt(FB_LOGIN_CNT_TAG, _cashedFBCounter.Value, saveNow: true);
        Log.Info($"[FBCounter] + 1 = {_cashedFBCounter}");
        return true;
    }
}
