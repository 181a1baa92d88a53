/*
 * Adds the switch for push notifications as an arrow control with two options, and passes the
 * choice to the state holder.
 */
using Pexa.Meta.Platform.Notifications;

namespace Pexa.Meta.PresentationModels;

public sealed class PushSettingsRows(INotificationsActivatedStateHolder state) : IGameSettingsRows
{
    public GameSettingsPosition Position => GameSettingsPosition.Top;

    public void AddRows(SettingsBuilder rows)
    {
        var row = new ArrowControlModel(
            state.PushNotificationsEnabled ? 1 : 0,
            [LabelModel.Alias("settings_off"), LabelModel.Alias("settings_on")],
            LabelModel.Alias("pushes_button")
        );
        // The option is the index of the label: 0 is off, 1 is on.
        rows.AddSetting(row, "pushes_desc", option => state.SetNotificationsEnabledState(option > 0));
    }
}
