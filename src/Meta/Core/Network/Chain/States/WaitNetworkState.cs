using System.Reactive;

namespace Pexa.Meta.Network;

/// <summary>The last step before the session is active: it goes on when it is told to.</summary>
public sealed class WaitNetworkState(IObservable<Unit> waitFor) : NetworkStateBase
{
    readonly SingleAssignmentDisposable _subscription = new();

    public override void Start(object? data) =>
        _subscription.Disposable = waitFor.Take(1).Subscribe(_ => OnSuccess(data));

    public override void Cleanup() => _subscription.Dispose();

    public override void Stop() { }
}
