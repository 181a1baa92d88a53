using System.Globalization;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>One step of the loading screen, between the start of the program and the menus.</summary>
public interface ILoadingNavigatorStep
{
    /// <summary>
    /// Called for all steps at the start. The returned stream is subscribed to when the step's turn comes, and the step
    /// is done when the stream completes.
    /// </summary>
    IObservable<Unit> GetStep();
}

/// <summary>
/// Runs the steps of the loading screen one after the other. No step is repeated here; an error ends the chain.
/// </summary>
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
