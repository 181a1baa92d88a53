namespace Pexa.Platform.Outside;

/// <summary>Attribution, analytics or a social network: whoever counts what players do.</summary>
public interface IEventSink
{
    void Start(string userId);
    void Send(string name, IReadOnlyDictionary<string, object> parameters);
}

public interface IHelpCentre
{
    IObservable<(string Name, IReadOnlyDictionary<string, object> Data)> Events { get; }

    /// <summary>Their reasons.</summary>
    IObservable<string> AuthenticationFailures { get; }

    void Install(string appId, string domain, IReadOnlyDictionary<string, object> settings);
    void Login(string userId, string userName);
    void SetLanguage(string language);
    void ShowFaq(IReadOnlyDictionary<string, object> data);
}

/// <summary>The account that the player has with the store or the system. The streams tell once.</summary>
public interface IPlatformLogin
{
    /// <summary>Null until he is signed in.</summary>
    string? UserId { get; }

    string? UserName { get; }

    /// <summary>The device has what the login needs, and can reach its service.</summary>
    bool IsAvailable { get; }

    /// <param name="isSilent">Fails instead of asking him.</param>
    IObservable<bool> SignIn(bool isSilent);

    /// <summary>With which the meta server checks who he is.</summary>
    IObservable<string?> RequestServerToken();

    void ShowAchievements();
}

/// <summary>The platform's own button, which it lays over a corner of the game.</summary>
public interface IPlatformAccessPoint
{
    bool IsVisible { get; set; }
    int Corner { get; set; }
    bool ShowsHighlights { get; set; }

    /// <summary>What the button opens is on the screen.</summary>
    bool IsOpen { get; }

    void Open();
}

public sealed record SocialAccess(string UserId, string Token, IReadOnlyList<string> Permissions);

/// <summary>A social network: it counts events, and the player may log in with it. The streams tell once.</summary>
public interface ISocialNetwork : IEventSink
{
    bool IsInitialized { get; }

    /// <summary>Null until he is logged in.</summary>
    SocialAccess? Access { get; }

    IObservable<bool> Initialize();
    void ActivateApp();

    /// <summary>An error's text, or null, also where he cancelled.</summary>
    IObservable<string?> LogIn(IReadOnlyList<string> permissions);

    void LogOut();

    /// <summary>Null after an error.</summary>
    IObservable<IReadOnlyDictionary<string, string>?> Get(string query);
}

/// <summary>The store's own question how he likes the game: first requested, then launched. Each tells once whether it
/// worked.</summary>
public interface IStoreReview
{
    IObservable<bool> Request();
    IObservable<bool> Launch();
}

/// <summary>A page of the web within the game's window.</summary>
public interface IWebPage
{
    /// <summary>Tells the addresses of those schemes that the page tries to go to. It closes with the subscription, and
    /// ends it when the player closes it.</summary>
    IObservable<string> Show(string address, IEnumerable<string> schemes, bool hasToolbar);
}
