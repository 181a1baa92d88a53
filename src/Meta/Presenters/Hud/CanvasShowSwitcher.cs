/*
 * Keeps two sets of canvases in step with two independent flags of the state provider, from
 * OnStart until the element is destroyed. Show sets only Enabled, so the objects of the canvases
 * stay as active as they were.
 */
namespace Pexa.Meta.Presenters.Hud;

/// <summary>Hides the canvases that a tester doesn't want to see.</summary>
public sealed class CanvasShowSwitcher : UIElementBase
{
    ICoreUIStateProvider _state = null!;

    public Canvas[] Canvases { get; set; } = [];
    public Canvas[] DebugCanvases { get; set; } = [];

    public void SetDependency(ICoreUIStateProvider state) => _state = state;

    protected override void OnStart()
    {
        OnDestroyDisposables.Add(_state.ShowCanvases.Subscribe(isShown => Show(Canvases, isShown)));
        OnDestroyDisposables.Add(_state.ShowDebugCanvases.Subscribe(isShown => Show(DebugCanvases, isShown)));
    }

    static void Show(Canvas[] canvases, bool isShown)
    {
        foreach (var canvas in canvases)
            canvas.Enabled = isShown;
    }
}
