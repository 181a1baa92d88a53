using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>Stands in for a platform's login. It is not connected, unless the settings name a test user.</summary>
public sealed class TestPlatformLogin(StandInSettings settings) : IPlatformLogin
{
    public string? UserId { get; private set; }
    public string? UserName => UserId;
    public bool IsAvailable => true;

    public IObservable<bool> SignIn(bool isSilent) =>
        Streams
            .NextFrame()
            .Do(_ => UserId = settings.PlatformUser == "" ? null : settings.PlatformUser)
            .Select(_ => UserId != null);

    /// <summary>The form that the stand-in server takes from test users.</summary>
    public IObservable<string?> RequestServerToken() =>
        Streams.NextFrame().Select(_ => UserId == null ? null : $"test:{UserId}");

    public void ShowAchievements() => Log.Info("The test platform keeps no achievements.");
}
