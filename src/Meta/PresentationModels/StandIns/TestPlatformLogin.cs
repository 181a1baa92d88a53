using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>Replaces the platform's login. It is connected only if the settings name a test user.</summary>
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

    /// <summary>The token of the test user, in the format that the stand-in server accepts.</summary>
    public IObservable<string?> RequestServerToken() =>
        Streams.NextFrame().Select(_ => UserId == null ? null : $"test:{UserId}");

    public void ShowAchievements() => Log.Info("The test platform keeps no achievements.");
}
