using System.Reactive;

namespace Pexa.Meta.Network;

/// <summary>The last step before the session becomes active. It succeeds when the given stream fires.</summary>
public sealed class WaitNetworkState(IObservable<Unit> waitFor) : NetworkStateBase
{
    readonly SingleAssignmentDisposable _subscription = new();

    public override void Start(object? data) =>
        _subscription.Disposable = waitFor.Take(1).Subscribe(_ => OnSuccess(data));

    public override void Cleanup() => _subscription.Dispose();

    public override void Stop() { }
}
