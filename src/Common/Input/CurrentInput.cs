namespace Pexa.Common.Input;

/// <summary>A character's command of this tick and of the one before, so that a press differs from a hold.</summary>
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
