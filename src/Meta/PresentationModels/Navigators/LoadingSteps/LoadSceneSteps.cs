/*
 * Ends the loading chain by opening a scene once the connection is up. The base class does the
 * waiting, and each subclass only chooses the loader and its data.
 */
using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

/// <summary>Loads the next scene as soon as the connection to the meta server is active.</summary>
public abstract class BaseLoadSceneLoadingNavigatorStep(PexaNetworkChainObserver chainObserver) : ILoadingNavigatorStep
{
    /// <summary>
    /// Take(1) ends the stream at the first true value, so a later reconnection doesn't load the
    /// scene again. The load is started before the signal is passed on.
    /// </summary>
    public virtual IObservable<Unit> GetStep() =>
        chainObserver.IsConnected.Where(isConnected => isConnected).Take(1).Do(_ => LoadScene()).AsSignal();

    protected abstract void LoadScene();
}

public sealed class LoadMetaSceneLoadingNavigatorStep(
    PexaNetworkChainObserver chainObserver,
    ISceneLoader<MetaSceneLoader.Data> loader
) : BaseLoadSceneLoadingNavigatorStep(chainObserver)
{
    protected override void LoadScene() => loader.Load(new());
}

public sealed class LoadCoreSceneLoadingNavigatorStep(
    PexaNetworkChainObserver chainObserver,
    ISceneLoader<CoreSceneLoader.Data> loader
) : BaseLoadSceneLoadingNavigatorStep(chainObserver)
{
    protected override void LoadScene() => loader.Load(new(ShowPreloader: false));
}

public sealed class LoadDebugMatchmakingSceneLoadingNavigatorStep(
    PexaNetworkChainObserver chainObserver,
    ISceneLoader<DebugMatchmakingSceneLoader.Data> loader
) : BaseLoadSceneLoadingNavigatorStep(chainObserver)
{
    protected override void LoadScene() => loader.Load(new());
}
