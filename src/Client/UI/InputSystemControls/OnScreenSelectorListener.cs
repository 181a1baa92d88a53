namespace Pexa.Client.UI.InputSystemControls;

/// <summary>Stores the slot that was picked on a wheel for the next input command.</summary>
public sealed class OnScreenSelectorListener : OnScreenControl
{
    public enum SlotType
    {
        Taunt,
        Emoji,
    }

    CustomizationSelectedSlotContainer? _container;

    public SlotType Type { get; set; }

    public void SetDependency(CustomizationSelectedSlotContainer container) => _container = container;

    /// <param name="value">The slot's index as an int; -1 for none.</param>
    public void SendValue<T>(T value)
        where T : struct
    {
        if (value is not int slot)
        {
            Log.Error("Incorrect selected slot value type");
            return;
        }
        if (ControlPath.Length > 0)
            SendValueToControl(new Vector2(slot, 0));
        if (Type == SlotType.Taunt)
            _container?.TauntSlot = slot;
        else if (Type == SlotType.Emoji)
            _container?.EmojiSlot = slot;
    }
}
