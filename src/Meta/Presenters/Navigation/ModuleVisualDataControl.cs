using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters;

/// <summary>
/// Background of a module. It has a state for each module, and can also show a picture and a gradient that the module
/// provides.
/// </summary>
public sealed class ModuleVisualDataControl : BaseControl<ModuleVisualData>
{
    [States(typeof(ModuleName))]
    public StateSwitcher Switcher { get; set; } = null!;
    public ExtendedImage? Picture { get; set; }
    public GradientEffect? Tint { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Switcher.SwitchState(Model.State);
        if (!Enum.IsDefined(Model.Type))
            Log.Error($"Unsupported ModuleVisualDataType {Model.Type}");
        var isCustom = Model.Type == ModuleVisualDataType.Custom;
        Picture?.LoadSpriteByPathAndActive(isCustom ? Model.BackgroundSprite : null);
        Tint?.Object.Active = isCustom && Model.Gradient != null;
        if (Tint != null && Model.Gradient != null)
            Tint.SetGradient(Model.Gradient);
    }
}
