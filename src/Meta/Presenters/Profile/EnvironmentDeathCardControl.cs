/*
 * Shows the icon of an environment death, or FallbackSpritePath when the model's path is null or
 * empty, and switches the gradient object off when the model has no gradient.
 */
namespace Pexa.Meta.Presenters.Profile;

public sealed class EnvironmentDeathCardControl : BaseControl<IEnvironmentDeathCardModel>
{
    public ExtendedImage Icon { get; set; } = null!;
    public GradientEffect Gradient { get; set; } = null!;
    public string FallbackSpritePath { get; set; } = "";

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Icon.LoadSpriteByPath(string.IsNullOrEmpty(Model.IconPath) ? FallbackSpritePath : Model.IconPath);
        Gradient.Object.Active = Model.Gradient != null;
        if (Model.Gradient is { } gradient)
            Gradient.Gradient = gradient;
    }
}
