using System.Globalization;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>One step from the start to the menus.</summary>
public interface ILoadingNavigatorStep
{
    /// <summary>Is asked while the chain is built, and subscribed to when its turn has come. It is done when it completes.</summary>
    IObservable<Unit> GetStep();
}

/// <summary>Runs the steps of the loading screen one after the other. None is tried again; an error ends the chain.</summary>
public sealed class EnterPointLoadingNavigator(
    ShowPreloaderLoadingNavigatorStep showPreloader,
    IPolicyLoadingNavigatorStep policy,
    IStartConnectionToServerLoadingNavigatorStep startConnection,
    ILoadBundleNavigatorStep loadBundles,
    InitAudioNavigatorStep initAudio,
    WarmUpShaderStep warmUpShaders,
    BaseLoadSceneLoadingNavigatorStep loadScene,
    IGameRestarter gameRestarter,
    IMediator mediator
) : IInitializable, IDisposable
{
    IDisposable? _chain;

    public void Initialize()
    {
        ILoadingNavigatorStep[] steps =
        [
            showPreloader,
            policy,
            startConnection,
            loadBundles,
            initAudio,
            warmUpShaders,
            loadScene,
        ];
        _chain = Array.ConvertAll(steps, step => step.GetStep()).Concat().Subscribe();
        mediator.Dispatch(
            new CrashlyticsCommand.SetCustomKey(
                "RestartCount",
                gameRestarter.RestartCount.ToString(CultureInfo.InvariantCulture)
            )
        );
    }

    public void Dispose() => _chain?.Dispose();
}
