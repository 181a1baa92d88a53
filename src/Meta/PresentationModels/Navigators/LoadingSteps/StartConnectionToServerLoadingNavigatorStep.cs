using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

public interface IStartConnectionToServerLoadingNavigatorStep : ILoadingNavigatorStep;

/// <summary>
/// Connects to the meta server and waits until the player's data has arrived. The connection itself handles failed
/// attempts.
/// </summary>
public sealed class StartConnectionToServerLoadingNavigatorStep(
    PexaNetworkChain chain,
    PexaNetworkChainObserver chainObserver,
    IUsernameEnterWindowProvider usernameWindow,
    TypedName typedName
) : IStartConnectionToServerLoadingNavigatorStep
{
    public IObservable<Unit> GetStep() =>
        Observable.Create<Unit>(observer =>
        {
            var waiting = new CompositeDisposable(
                chainObserver.StartCreatePlayer.Subscribe(_ => usernameWindow.ShowInputPopup()),
                chainObserver.WaitNetworkStarted.Take(1).Do(_ => typedName.Text = "").Subscribe(observer)
            );
            chain.RestartChain(withTimeout: false);
            return waiting;
        });
}
