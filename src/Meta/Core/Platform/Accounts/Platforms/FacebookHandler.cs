/*
 * Wraps the social network's start, its events and a login that ends with the player's name and
 * email address. Init activates the app at once, or after the network has been initialized. Login
 * goes straight to the profile if there is access already, and otherwise through the network's own
 * login and OnLogin. The profile comes from the preferences or from a request, whose answer is
 * stored there for later. The derived class runs Init as part of the session's initialization.
 */
using Pexa.Platform.Outside;
using Quorl;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>The game's only access to the social network, for events and for the login.</summary>
public class FacebookHandler(ISocialNetwork network, PlayerPrefsBase prefs)
{
    const string FB_USERNAME_PREFS = "FBUserName";
    const string FB_EMAIL_PREFS = "FBEmail";

    /// <summary>
    /// Makes repeated calls of Init activate the app only once for each instance.
    /// </summary>
    bool _appHasBeenActivated;
    string _name = "";

    public string Email { get; private set; } = "";

    public void Init()
    {
        if (!IsSupportedPlatform())
            return;
        if (network.IsInitialized)
        {
            ActivateApp();
            return;
        }
        OnInitializing();
        // The value that arrives is ignored. InitCallback reads IsInitialized to learn whether it
        // worked.
        network.Initialize().Subscribe(_ => InitCallback());
    }

    public virtual bool IsSupportedPlatform() => true;

    public void TrackEvent(string name) => network.Send(name, new Dictionary<string, object>());

    public void TrackEventPurchase(StoreProduct product) =>
        network.Send(
            "purchase",
            new Dictionary<string, object>
            {
                ["price"] = (float)product.GetMetadata().GetLocalizedPrice(),
                ["currency"] = product.Currency,
            }
        );

    /// <summary>
    /// The platform is tested first, so an unsupported one is never asked for its access.
    /// </summary>
    public bool IsLoggedIn() => IsSupportedPlatform() && network.Access != null;

    public void Logout() => network.LogOut();

    public string GetToken() => network.Access?.Token ?? "";

    /// <param name="preferSilent">Whether the player must not be asked. If they would have to be, nothing happens and
    /// the callback isn't called.</param>
    public void Login(Action<bool> callback, bool preferSilent)
    {
        if (network.Access is not { } access)
        {
            Log.Info($"[FB] LogIn() preferSilent:{preferSilent}");
            // The method returns before the player has answered. OnLogin carries the callback on
            // from there.
            if (!preferSilent)
                network.LogIn(["public_profile", "email"]).Subscribe(error => OnLogin(error, callback));
            return;
        }
        Log.Info($"[FB] UserId = {access.UserId}");
        // The stored profile can spare a request only while both fields are still empty. With both
        // keys stored, the first call reports true at once; a later one finds the fields filled
        // and fetches the profile again.
        if (TryLoadProfile())
            callback(true);
        else
            FetchProfile(callback);
    }

    protected virtual void OnInitializing() => Log.Info("[FB] Init");

    void InitCallback()
    {
        if (network.IsInitialized)
            ActivateApp();
        else
            Log.Info("[FB] Failed to Initialize the Facebook SDK");
    }

    void ActivateApp()
    {
        if (_appHasBeenActivated)
            return;
        _appHasBeenActivated = true;
        Log.Info("[FB] ActivateApp");
        network.ActivateApp();
    }

    void OnLogin(string? error, Action<bool> callback)
    {
        Log.Info("[FB] AuthCallback");
        // The absence of an error is not enough, because a cancelled login brings neither an error
        // nor access. Both cases report false.
        if (error != null || network.Access is not { } access)
        {
            Log.Info(error != null ? $"[FB] Error login: {error}" : "[FB] User cancelled login");
            callback(false);
            return;
        }
        Log.Info($"[FB] UserId = {access.UserId}");
        Log.Info("[FB] ---------------- Cur Permissions --------------");
        foreach (var permission in access.Permissions)
            Log.Info($"[FB] {permission}");
        Log.Info("[FB] ---------------- End Permissions --------------");
        // A fresh login skips the stored profile, which may belong to another account.
        FetchProfile(callback);
    }

    bool TryLoadProfile()
    {
        // Both keys are required, so a profile that was stored only in part is fetched instead.
        var isStored = prefs.HasKey(FB_USERNAME_PREFS) && prefs.HasKey(FB_EMAIL_PREFS);
        if (_name != "" || Email != "" || !isStored)
            return false;
        _name = prefs.GetString(FB_USERNAME_PREFS) ?? "";
        Email = prefs.GetString(FB_EMAIL_PREFS) ?? "";
        return true;
    }

    /// <summary>
    /// The callback gets true only if the answer holds both members, even though the login itself
    /// has succeeded by then.
    /// </summary>
    void FetchProfile(Action<bool> callback) =>
        network.Get("/me?fields=name,email").Subscribe(profile => callback(StoreProfile(profile)));

    /// <summary>Stores the name and email address of the profile. Returns whether it has both.</summary>
    bool StoreProfile(IReadOnlyDictionary<string, string>? profile)
    {
        if (profile == null)
        {
            Log.Info("[FB] could not get facebook name");
            return false;
        }
        var name = ReadAndStore("name", FB_USERNAME_PREFS);
        var email = ReadAndStore("email", FB_EMAIL_PREFS);
        // A missing member keeps the earlier value. An answer with only a name updates the name,
        // leaves the email address alone and returns false.
        _name = name ?? _name;
        Email = email ?? Email;
        return name != null && email != null;

        string? ReadAndStore(string member, string key)
        {
            // When the member is missing, value is null, which tells the caller so, and the stored
            // preference stays as it was.
            if (profile.TryGetValue(member, out var value))
                prefs.SetString(key, value, saveNow: true);
            else
                Log.Info($"[FetchFBProfile] !graphResult.ResultDictionary.ContainsKey({member})");
            return value;
        }
    }
}

/// <summary>Initializes the social network at the start of the session, without logging it.</summary>
public sealed class FacebookHandlerPexa(ISocialNetwork network, PlayerPrefsBase prefs)
    : FacebookHandler(network, prefs),
        IInitializable
{
    public void Initialize() => Init();

    protected override void OnInitializing() { }
}
