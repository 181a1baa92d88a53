using Pexa.Client.UI.BattleUI;
using Pexa.Common.GameFlow;

namespace Pexa.Meta.Presenters.Hud;

/// <summary>For canvases that stand in front of a camera of their own: that camera runs only behind a loading screen and
/// once a round is over. The shipped HUD lies on the screen, and needs none.</summary>
public sealed class CoreUiCameraSwitcher : UIElementBase
{
    IPreloaderProvider _preloader = null!;
    IGameFlowEventReceiver _flow = null!;

    public Canvas[] SwitchableUiCanvases { get; set; } = [];
    public SceneCamera MainCamera { get; set; } = null!;
    public SceneCamera UiCamera { get; set; } = null!;

    public void SetDependency(IPreloaderProvider preloader, IGameFlowEventReceiver flow)
    {
        _preloader = preloader;
        _flow = flow;
    }

    protected override void OnAwake()
    {
        UiCamera.Camera.IsOverlay = true;
        UiCamera.Camera.Depth = MainCamera.Camera.Depth + 1;
        _flow.OnUpdateGameFlowState += Evaluate;
        OnDestroyDisposables.Add(_preloader.CurrentPreloader.Subscribe(_ => Evaluate(_flow.GameFlowModel.State)));
    }

    // A camera that outlives the match is left as the menus need it.
    protected override void OnDestroyed()
    {
        _flow.OnUpdateGameFlowState -= Evaluate;
        UiCamera.Camera.IsOverlay = false;
        if (!UiCamera.IsDestroyed)
            Switch(isOn: true);
        base.OnDestroyed();
    }

    void Evaluate(GameFlowState state) =>
        Switch(_preloader.IsPreloaderShown || state is GameFlowState.RoundIsOver or GameFlowState.GameIsOver);

    void Switch(bool isOn)
    {
        UiCamera.Object.Active = isOn;
        foreach (var canvas in SwitchableUiCanvases.Where(canvas => !canvas.IsDestroyed))
        {
            canvas.Camera = isOn ? UiCamera.Camera : null;
            canvas.Mode = isOn ? CanvasMode.Camera : CanvasMode.Screen;
        }
    }
}
