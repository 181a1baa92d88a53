/*
 * Arithmetic on the variables of a state machine, which live in its VarSlot buffer. Two interfaces
 * do the shared work of finding the slot, reading it, writing the result and logging, while each
 * struct supplies only the formula in Apply. IVarOperation is for formulas with an operand, and
 * IVarChange for those that need at most the variable's declaration.
 */
namespace Pexa.Common.LocoStateMachine.Actions;

/// <summary>Changes a variable by a number or by another variable. If the machine doesn't have the variable, nothing
/// happens.</summary>
public interface IVarOperation<TSelf>
    : IActionHandlerWithPreset<TSelf, DynamicBuffer<VarSlot>, LocoStateMachineComponent, VarWithValue>
    where TSelf : IVarOperation<TSelf>
{
    /// <summary>
    /// Should be a pure formula: the caller stores the result and logs it.
    /// </summary>
    static abstract float Apply(float value, float operand);

    static void IActionHandlerWithPreset<
        TSelf,
        DynamicBuffer<VarSlot>,
        LocoStateMachineComponent,
        VarWithValue
    >.Execute(
        ref DynamicBuffer<VarSlot> vars,
        ref LocoStateMachineComponent machine,
        in VarWithValue preset,
        in StateMachineContext context
    )
    {
        // The index comes from the machine's definition and the buffer is separate, so it is
        // checked against the buffer's length too.
        if (!machine.TryGetVarSlotIndex(preset.Var.Hash, out var index) || index >= vars.Length)
            return;
        // Read before the write, so a variable that is its own operand uses its old value: 4 added
        // to itself gives 8.
        var operand = preset.GetValue(vars, machine);
        var value = TSelf.Apply(vars[index].Value, operand);
        vars[index].Value = value;
        if (preset.Var.IsLogging)
            context.Tell($"Var {preset.Var.Name} changed by {typeof(TSelf).Name} ({operand}), new value: {value}");
    }
}

public struct VarSetActionHandler : IVarOperation<VarSetActionHandler>
{
    public static float Apply(float value, float operand) => operand;
}

public struct VarAddActionHandler : IVarOperation<VarAddActionHandler>
{
    public static float Apply(float value, float operand) => value + operand;
}

public struct VarSubActionHandler : IVarOperation<VarSubActionHandler>
{
    public static float Apply(float value, float operand) => value - operand;
}

public struct VarMulActionHandler : IVarOperation<VarMulActionHandler>
{
    public static float Apply(float value, float operand) => value * operand;
}

/// <summary>Divides a variable. If the divisor is 0, the variable stays as it is.</summary>
public struct VarDivActionHandler : IVarOperation<VarDivActionHandler>
{
    /// <summary>
    /// Keeps a division by zero from storing infinity or NaN, which would spread to later sums. 6
    /// divided by 4 gives 1.5, and 6 divided by 0 stays 6.
    /// </summary>
    public static float Apply(float value, float operand) => operand == 0 ? value : value / operand;
}

/// <summary>Changes a variable without an operand.</summary>
public interface IVarChange<TSelf>
    : IActionHandlerWithPreset<TSelf, DynamicBuffer<VarSlot>, LocoStateMachineComponent, Ref>
    where TSelf : IVarChange<TSelf>
{
    /// <summary>
    /// Only the reset reads the declaration; the other formulas ignore it.
    /// </summary>
    static abstract float Apply(float value, in StaticVarData declared);

    /// <summary>Describes the change in the log.</summary>
    static virtual string Describe(float before, float after) =>
        $"changed by {typeof(TSelf).Name} ({after - before}), new value: {after}";

    static void IActionHandlerWithPreset<TSelf, DynamicBuffer<VarSlot>, LocoStateMachineComponent, Ref>.Execute(
        ref DynamicBuffer<VarSlot> vars,
        ref LocoStateMachineComponent machine,
        in Ref preset,
        in StateMachineContext context
    )
    {
        if (!machine.TryGetVarSlotIndex(preset.Hash, out var index) || index >= vars.Length)
            return;
        var declared = machine.StateMachine.VarsData;
        var before = vars[index].Value;
        // If the variable has no declaration at its index, an empty one is passed, and a reset
        // then gives 0.
        var after = TSelf.Apply(before, index < declared.Length ? declared[index] : default);
        vars[index].Value = after;
        if (preset.IsLogging)
            context.Tell($"Var {preset.Name} {TSelf.Describe(before, after)}");
    }
}

public struct VarIncActionHandler : IVarChange<VarIncActionHandler>
{
    public static float Apply(float value, in StaticVarData declared) => value + 1;
}

public struct VarDecActionHandler : IVarChange<VarDecActionHandler>
{
    public static float Apply(float value, in StaticVarData declared) => value - 1;
}

/// <summary>Resets a variable to its default value.</summary>
public struct VarResetActionHandler : IVarChange<VarResetActionHandler>
{
    public static float Apply(float value, in StaticVarData declared) => declared.DefaultValue;

    /// <summary>
    /// Replaces the interface's text, because the amount of the change says little about a reset.
    /// </summary>
    public static string Describe(float before, float after) => $"reset to default value: {after}";
}
