namespace Pexa.Meta.PresentationModels;

/// <summary>As a match shows it: the sensitivity alone.</summary>
public class SettingsKeyboardPresentationModel(IKeyboardMouseInputActionsSettings settings, IDialogDataQueue dialogs)
    : BaseSettingPresentationModel(dialogs, settings)
{
    public override SettingSection Type => SettingSection.Keyboard;

    protected IKeyboardMouseInputActionsSettings Settings { get; } = settings;

    protected override void AddRows(SettingsBuilder rows)
    {
        var slider = new SliderControlModel(
            Settings.GetMouseSensitivity(),
            1,
            99,
            LabelModel.Alias("mouse_sensitivity")
        );
        rows.AddSetting(slider, "mouse_sensitivity_desc", Settings.SetMouseSensitivity);
    }
}

/// <summary>Also shows the keys. They can't be bound anew, and a click on one says so.</summary>
public sealed class MetaSettingsKeyboardPresentationModel(
    IKeyboardMouseInputActionsSettings settings,
    IToastPublisher toasts,
    KeyCodeIconsConfig icons,
    IDialogDataQueue dialogs
) : SettingsKeyboardPresentationModel(settings, dialogs)
{
    static readonly ShownInputAction[] ShowcaseItems =
    [
        ShownInputAction.up,
        ShownInputAction.down,
        ShownInputAction.left,
        ShownInputAction.right,
        ShownInputAction.drop,
        ShownInputAction.hit,
        ShownInputAction.jump,
        ShownInputAction.slide,
    ];

    protected override void AddRows(SettingsBuilder rows)
    {
        base.AddRows(rows);
        rows.AddHeader("movement");
        var toast = new ToastModel(LabelModel.Alias("keybind_not_available"));
        foreach (var action in ShowcaseItems)
        {
            var picture = icons.GetKeyImagePath(
                Settings.GetKeyboardKey(action),
                blackColor: false,
                InputDeviceType.KeyboardMouse
            );
            var key = rows.AddElement(new KeyControlModel(picture, LabelModel.Alias($"button_{action}")));
            rows.Keep(key.Changes.Subscribe(_ => toasts.Publish(toast, forced: true)));
        }
    }
}
