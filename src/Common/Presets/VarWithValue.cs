namespace Pexa.Common.Presets;

/// <summary>A variable and what it is changed by or compared with: a number, or another variable's value.</summary>
public readonly struct VarWithValue(Ref variable, float value, Ref refValue = default)
{
    public readonly Ref Var = variable;

    /// <summary>The number; also the stand-in for a referenced variable that the machine lacks.</summary>
    public readonly float Value = value;
    public readonly Ref RefValue = refValue;

    public float GetValue(in DynamicBuffer<VarSlot> vars, in LocoStateMachineComponent machine) =>
        machine.TryGetVarSlotIndex(RefValue.Hash, out var index) && index < vars.Length ? vars[index].Value : Value;
}
