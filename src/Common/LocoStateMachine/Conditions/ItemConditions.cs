namespace Pexa.Common.LocoStateMachine.Conditions;

/// <summary>0 is the empty hand.</summary>
public struct ItemType : ICondition<ItemType, ItemHandCharacter>
{
    public static bool Check(in ItemHandCharacter hand, in ConditionValue value, in WorldContext world) =>
        value.Compare(hand.Type.EnumValue);
}

public struct ItemExpired : IQuestion<ItemExpired, ItemHandCharacter>
{
    public static bool Answer(in ItemHandCharacter hand) => hand.DisappearTime.IsValid;
}
