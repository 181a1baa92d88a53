/*
 * Imitates a social network's login, profile and event log. LogIn sets Access from the settings,
 * and Get answers from that Access, so a profile is available only between a successful login and
 * LogOut. Events go straight to the file sink.
 */
using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Replaces the social network. Events are written to a file, and only the test user of the settings can log in.
/// </summary>
public sealed class TestSocialNetwork(StandInSettings settings) : ISocialNetwork
{
    readonly FileEventSink _events = new("social");

    public bool IsInitialized { get; private set; }
    public SocialAccess? Access { get; private set; }

    /// <summary>
    /// The flag is set on subscription, not by the call itself.
    /// </summary>
    public IObservable<bool> Initialize() => Observable.Return(true).Do(_ => IsInitialized = true);

    public void ActivateApp() => Log.Info("The test social network counts a start.");

    public void Start(string userId) => _events.Start(userId);

    public void Send(string name, IReadOnlyDictionary<string, object> parameters) => _events.Send(name, parameters);

    /// <summary>
    /// The result is an error text, or null on success. With the user "p1" Access gets the token
    /// "test:p1"; with an empty user it becomes null, which also drops an earlier login.
    /// </summary>
    public IObservable<string?> LogIn(IReadOnlyList<string> permissions) =>
        Streams
            .NextFrame()
            .Select(_ => settings.PlatformUser)
            .Do(user => Access = user == "" ? null : new SocialAccess(user, $"test:{user}", permissions))
            .Select(_ => Access == null ? "The stand-in is not connected." : null);

    public void LogOut() => Access = null;

    public IObservable<IReadOnlyDictionary<string, string>?> Get(string query) =>
        Streams
            .NextFrame()
            .Select(_ =>
                Access is { UserId: var user }
                    ? new Dictionary<string, string> { ["name"] = user, ["email"] = $"{user}@example.org" }
                    : null
            );
}
