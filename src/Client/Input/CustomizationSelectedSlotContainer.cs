namespace Pexa.Client.Input;

/// <summary>Slots that the player has chosen on the taunt and emoji wheels; −1 while there is no choice.</summary>
public sealed class CustomizationSelectedSlotContainer : SceneBehaviour
{
    public int TauntSlot = -1;
    public int EmojiSlot = -1;
}
