/*
 * Fills the list through the base class and then moves the pin to the height of a button's view
 * whenever that button becomes selected.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>The list of the modules' buttons, with a pin beside the selected one.</summary>
public sealed class SideMenuCollectionControl : CommonCollectionControl
{
    public RectTransform Pin { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        // Pairs models and views by position, so it has to follow the base call. The view's height
        // is read a frame after the selection, not when subscribing.
        foreach (var (button, control) in Model.Items.Cast<IModuleButtonModel>().Zip(Controls))
            modelBindings.Add(
                button
                    .StateProperty.Where(state => state == ModuleButtonModel.VisualState.Selected)
                    .DelayFrame()
                    .Subscribe(_ => Pin.Position = Pin.Position with { Y = control.Rect.Position.Y })
            );
    }
}
