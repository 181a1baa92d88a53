namespace Pexa.Platform.Outside;

/// <summary>Service that counts events: attribution, analytics or a social network.</summary>
public interface IEventSink
{
    void Start(string userId);
    void Send(string name, IReadOnlyDictionary<string, object> parameters);
}

public interface IHelpCentre
{
    IObservable<(string Name, IReadOnlyDictionary<string, object> Data)> Events { get; }

    /// <summary>Reasons of failed logins.</summary>
    IObservable<string> AuthenticationFailures { get; }

    void Install(string appId, string domain, IReadOnlyDictionary<string, object> settings);
    void Login(string userId, string userName);
    void SetLanguage(string language);
    void ShowFaq(IReadOnlyDictionary<string, object> data);
}

/// <summary>The player's account with the store or the system. The streams of its methods report once.</summary>
public interface IPlatformLogin
{
    /// <summary>Id of the player's account; null until they are signed in.</summary>
    string? UserId { get; }

    string? UserName { get; }

    /// <summary>Whether the device supports the login and can reach its service.</summary>
    bool IsAvailable { get; }

    /// <param name="isSilent">Whether the login fails instead of asking the player.</param>
    IObservable<bool> SignIn(bool isSilent);

    /// <summary>Requests a token with which the meta server can verify the player.</summary>
    IObservable<string?> RequestServerToken();

    void ShowAchievements();
}

/// <summary>The platform's own button, which it shows over a corner of the game.</summary>
public interface IPlatformAccessPoint
{
    bool IsVisible { get; set; }
    int Corner { get; set; }
    bool ShowsHighlights { get; set; }

    /// <summary>Whether the overlay that the button opens is visible.</summary>
    bool IsOpen { get; }

    void Open();
}

public sealed record SocialAccess(string UserId, string Token, IReadOnlyList<string> Permissions);

/// <summary>Social network that counts events and that players may log in with. The streams of its methods report
/// once.</summary>
public interface ISocialNetwork : IEventSink
{
    bool IsInitialized { get; }

    /// <summary>Access data of the player; null until they are logged in.</summary>
    SocialAccess? Access { get; }

    IObservable<bool> Initialize();
    void ActivateApp();

    /// <summary>Logs the player in. The stream reports the text of an error, or null if it worked or the player
    /// cancelled.</summary>
    IObservable<string?> LogIn(IReadOnlyList<string> permissions);

    void LogOut();

    /// <summary>Queries data of the player. The stream reports null after an error.</summary>
    IObservable<IReadOnlyDictionary<string, string>?> Get(string query);
}

/// <summary>The store's own dialog in which players rate the game. It is first requested, then launched; each stream
/// reports once whether that worked.</summary>
public interface IStoreReview
{
    IObservable<bool> Request();
    IObservable<bool> Launch();
}

/// <summary>Web page inside the game's window.</summary>
public interface IWebPage
{
    /// <summary>Shows a page. The stream reports the addresses with the given schemes that the page tries to open.
    /// Disposing the subscription closes the page, and the stream completes when the player closes it.</summary>
    IObservable<string> Show(string address, IEnumerable<string> schemes, bool hasToolbar);
}
