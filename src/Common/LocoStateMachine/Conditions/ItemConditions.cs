namespace Pexa.Common.LocoStateMachine.Conditions;

/// <summary>Compares the type of the held item; 0 stands for empty hands.</summary>
public struct ItemType : ICondition<ItemType, ItemHandCharacter>
{
    public static bool Check(in ItemHandCharacter hand, in ConditionValue value, in WorldContext world) =>
        value.Compare(hand.Type.EnumValue);
}

public struct ItemExpired : IQuestion<ItemExpired, ItemHandCharacter>
{
    public static bool Answer(in ItemHandCharacter hand) => hand.DisappearTime.IsValid;
}
