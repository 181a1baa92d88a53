namespace Pexa.Meta.PresentationModels;

/// <summary>As a match shows it: the sensitivity alone.</summary>
public class SettingsGamepadPresentationModel(IGamepadInputActionsSettings settings, IDialogDataQueue dialogs)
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
    }
}

public sealed class MetaSettingsGamepadPresentationModel(
    IGamepadInputActionsSettings settings,
    IDialogDataQueue dialogs
) : SettingsGamepadPresentationModel(settings, dialogs)
{
    protected override void AddRows(SettingsBuilder rows)
    {
        base.AddRows(rows);
        var inverse = new ArrowControlModel(
            Settings.GetGamepadInvert() ? 1 : 0,
            [LabelModel.Alias("off"), LabelModel.Alias("on")],
            LabelModel.Alias("inverse")
        );
        rows.AddSetting(inverse, "inverse_desc", option => Settings.SetGamepadInvert(option == 1));
    }
}
