/*
 * Builds the gamepad section of the settings screen. AddRows adds the sensitivity slider and then
 * calls BindInvertActions, which is empty unless a derived class adds the inversion row. The rows
 * start from the current settings and pass changes to setters that only cache them, so a change
 * reaches the binding when the settings are saved.
 */
namespace Pexa.Meta.PresentationModels;

public abstract class SettingsGamepadPresentationModel(IGamepadInputActionsSettings settings, IDialogDataQueue dialogs)
    : BaseSettingPresentationModel(dialogs, settings)
{
    public override SettingSection Type => SettingSection.Gamepad;

    protected IGamepadInputActionsSettings Settings { get; } = settings;

    protected override void AddRows(SettingsBuilder rows)
    {
        var slider = new SliderControlModel(
            Settings.GetGamepadSensitivity(),
            1,
            99,
            LabelModel.Alias("gamepad_sensitivity")
        );
        rows.AddSetting(slider, "gamepad_sensitivity_desc", Settings.SetGamepadSensitivity);
        BindInvertActions(rows);
    }

    protected virtual void BindInvertActions(SettingsBuilder rows) { }
}

/// <summary>The section as shown during a match, with the sensitivity only.</summary>
public sealed class CoreSettingsGamepadPresentationModel(
    IGamepadInputActionsSettings settings,
    IDialogDataQueue dialogs
) : SettingsGamepadPresentationModel(settings, dialogs);

/// <summary>
/// The section as shown in the menus, where the inversion can be chosen below the sensitivity.
/// </summary>
public sealed class MetaSettingsGamepadPresentationModel(
    IGamepadInputActionsSettings settings,
    IDialogDataQueue dialogs
) : SettingsGamepadPresentationModel(settings, dialogs)
{
    protected override void BindInvertActions(SettingsBuilder rows)
    {
        // The position of a label is its value, 0 for off and 1 for on, so reordering the labels
        // would break both this line and the option == 1 below.
        var inverse = new ArrowControlModel(
            Settings.GetGamepadInvert() ? 1 : 0,
            [LabelModel.Alias("off"), LabelModel.Alias("on")],
            LabelModel.Alias("inverse")
        );
        rows.AddSetting(inverse, "inverse_desc", option => Settings.SetGamepadInvert(option == 1));
    }
}
