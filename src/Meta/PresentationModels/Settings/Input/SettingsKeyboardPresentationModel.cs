/*
 * Builds the keyboard and mouse section of the settings screen. AddRows adds the slider for the
 * mouse and then calls BindKeys, which is empty unless a derived class lists the keys. The slider
 * writes to the settings, which hold the change until they are saved, while the key rows only read
 * from them.
 */
using Engine.Input;

namespace Pexa.Meta.PresentationModels;

public abstract class SettingsKeyboardPresentationModel(
    IKeyboardMouseInputActionsSettings settings,
    IDialogDataQueue dialogs
) : BaseSettingPresentationModel(dialogs, settings)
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
        // The slider works in percent: 40 is cached as 0.4, and the getter rounds it back to 40
        // when the rows are built again.
        rows.AddSetting(slider, "mouse_sensitivity_desc", Settings.SetMouseSensitivity);
        BindKeys(rows);
    }

    protected virtual void BindKeys(SettingsBuilder rows) { }
}

/// <summary>The section as shown during a match, with the sensitivity only.</summary>
public sealed class CoreSettingsKeyboardPresentationModel(
    IKeyboardMouseInputActionsSettings settings,
    IDialogDataQueue dialogs
) : SettingsKeyboardPresentationModel(settings, dialogs);

/// <summary>
/// The section as shown in the menus, which also lists the keys. They can't be changed; a click on a key shows a
/// message that says so.
/// </summary>
public sealed class MetaSettingsKeyboardPresentationModel(
    IKeyboardMouseInputActionsSettings settings,
    IToastPublisher toasts,
    KeyCodeIconsConfig icons,
    InputDevices devices,
    IDialogDataQueue dialogs
) : SettingsKeyboardPresentationModel(settings, dialogs)
{
    /// <summary>
    /// The rows appear in this order. A new entry has to be an action that GetKeyboardKey handles,
    /// or it logs an error and returns null, and it needs a label named after it.
    /// </summary>
    static readonly InputActionType[] ShowcaseItems =
    [
        InputActionType.up,
        InputActionType.down,
        InputActionType.left,
        InputActionType.right,
        InputActionType.drop,
        InputActionType.hit,
        InputActionType.jump,
        InputActionType.slide,
    ];

    protected override void BindKeys(SettingsBuilder rows)
    {
        rows.AddHeader("movement");
        var toast = new ToastModel(LabelModel.Alias("keybind_not_available"));
        foreach (var action in ShowcaseItems)
        {
            // The key is the stored one or else the one in the binding, and can be null if neither
            // exists.
            var picture = icons.GetKeyImagePath(
                Settings.GetKeyboardKey(action),
                blackColor: false,
                InputDeviceType.KeyboardMouse,
                devices
            );
            // The label comes from the name of the enum member, such as "button_jump", so renaming
            // a member also changes which text is looked up.
            var key = rows.AddElement(new KeyControlModel(picture, LabelModel.Alias($"button_{action}")));
            // The subscription is handed to the builder, as nothing here holds on to it; the keys
            // share one toast.
            rows.Keep(key.Changes.Subscribe(_ => toasts.Publish(toast, forced: true)));
        }
    }
}
