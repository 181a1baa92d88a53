using Pexa.Client.UI.BattleUI;
using Pexa.Common.GameFlow;

namespace Pexa.Meta.Presenters.Hud;

/// <summary>
/// For canvases that can be drawn by a camera of their own. They use it only during loading screens and once a round
/// is over; otherwise they lie on the screen. The canvases of the game's own HUD always do.
/// </summary>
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

    // The camera may outlive the match, so it is left as the menus need it.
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
