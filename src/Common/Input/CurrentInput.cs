namespace Pexa.Common.Input;

/// <summary>A character's commands of this tick and the last, so that a new press can be told from a held
/// button.</summary>
[RollsBack]
public struct CurrentInput : IComponent
{
    public Input Value;
    public Input PervInput;

    public readonly bool Hold(Buttons button) => Value.GetButton(button);

    public readonly bool Pressed(Buttons button) => Value.GetButton(button) && !PervInput.GetButton(button);

    public readonly bool Released(Buttons button) => !Value.GetButton(button) && PervInput.GetButton(button);

    public readonly bool TauntSlotSelected() => Value.TauntSlot >= 0 && Value.TauntSlot != PervInput.TauntSlot;

    public readonly bool EmojiSlotSelected() => Value.EmojiSlot >= 0 && Value.EmojiSlot != PervInput.EmojiSlot;
}
