using System.Reactive.Linq;
using Engine.UI;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.InterRoundScene;

namespace Pexa.Meta.Installers;

/// <summary>Prepares the loading screen that follows the scene after a round, while that scene is played. The driver has
/// given up the large pictures of the last loading screen by then.</summary>
public sealed class NextCurtain(IGameFlowEventReceiver flow, ViewLibrary views) : IInitializable, IDisposable
{
    IDisposable? _scenes;

    public void Initialize() =>
        _scenes = flow.Models()
            .Select(model => model.InterRoundSceneState.CurrentPhase)
            .DistinctUntilChanged()
            .Where(phase => phase == InterRoundSceneState.Phase.Play)
            .Subscribe(_ => views.PrepareToShow("loading/SelectLevel", "loading/Preloader"));

    public void Dispose() => _scenes?.Dispose();
}
