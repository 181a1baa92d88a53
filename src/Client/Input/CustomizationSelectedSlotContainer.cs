namespace Pexa.Client.Input;

/// <summary>What the player has chosen on the wheel; −1 while there is nothing.</summary>
public sealed class CustomizationSelectedSlotContainer : SceneBehaviour
{
    public int TauntSlot = -1;
    public int EmojiSlot = -1;
}
