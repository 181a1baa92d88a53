using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Replaces the service for analytics and push messages. It provides an address, but no message ever arrives.
/// </summary>
public sealed class TestPushService(StandInSettings settings) : IPushService
{
    public IObservable<string> Tokens => Observable.Never<string>();
    public IObservable<string> Messages => Observable.Never<string>();
    public bool TokenRegistrationOnInitEnabled { get; set; }

    public void CheckDependencies(Action<string> answer) =>
        answer(settings.TrackersAreDown ? "UnavailableOther" : "Available");

    public void RequestToken(Action<string> answer) => answer("test-push-address");
}
