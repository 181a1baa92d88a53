using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>Stands in for the service behind analytics and messages from outside. It gives an address, and no message ever comes.</summary>
public sealed class TestPushService(StandInSettings settings) : IPushService
{
    public IObservable<string> Tokens => Observable.Never<string>();
    public IObservable<string> Messages => Observable.Never<string>();
    public bool TokenRegistrationOnInitEnabled { get; set; }

    public void CheckDependencies(Action<string> answer) =>
        answer(settings.TrackersAreDown ? "UnavailableOther" : "Available");

    public void RequestToken(Action<string> answer) => answer("test-push-address");
}
