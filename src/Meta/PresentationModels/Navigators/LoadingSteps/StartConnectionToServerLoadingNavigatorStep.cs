using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

public interface IStartConnectionToServerLoadingNavigatorStep : ILoadingNavigatorStep;

/// <summary>Starts the connection and waits until it has the player. Trying again is the connection's own business.</summary>
public sealed class StartConnectionToServerLoadingNavigatorStep(
    PexaNetworkChain chain,
    PexaNetworkChainObserver chainObserver,
    IUsernameEnterWindowProvider usernameWindow
) : IStartConnectionToServerLoadingNavigatorStep
{
    public IObservable<Unit> GetStep() =>
        Observable.Create<Unit>(observer =>
        {
            var waiting = new CompositeDisposable(
                chainObserver.StartCreatePlayer.Subscribe(_ => usernameWindow.ShowInputPopup()),
                chainObserver.WaitNetworkStarted.Take(1).Subscribe(observer)
            );
            chain.RestartChain(withTimeout: false);
            return waiting;
        });
}
