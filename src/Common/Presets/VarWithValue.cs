namespace Pexa.Common.Presets;

/// <summary>A variable, and the operand by which it is changed or with which it is compared: a number, or the value of
/// another variable.</summary>
public readonly struct VarWithValue(Ref variable, float value, Ref refValue = default)
{
    public readonly Ref Var = variable;

    /// <summary>The number. It is also used if the machine doesn't have the other variable.</summary>
    public readonly float Value = value;
    public readonly Ref RefValue = refValue;

    public float GetValue(in DynamicBuffer<VarSlot> vars, in LocoStateMachineComponent machine) =>
        machine.TryGetVarSlotIndex(RefValue.Hash, out var index) && index < vars.Length ? vars[index].Value : Value;
}
