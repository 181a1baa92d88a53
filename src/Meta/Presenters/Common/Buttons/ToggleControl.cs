/*
 * Adds to ButtonControl a mark that follows the model's Value; the model must be an
 * IToggleButtonModel, or the cast throws.
 */
namespace Pexa.Meta.Presenters.Common;

public sealed class ToggleControl : ButtonControl
{
    /// <summary>Shown while the toggle is on.</summary>
    public SceneObject Mark { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(((IToggleButtonModel)Model).Value.Subscribe(isOn => Mark.Active = isOn));
    }
}
