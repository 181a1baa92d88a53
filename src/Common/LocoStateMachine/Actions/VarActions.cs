using Engine.Entities;
using Pexa.Common.Presets;

namespace Pexa.Common.LocoStateMachine.Actions;

/// <summary>Divides a variable by a number or by another variable; by 0 it stays as it is.</summary>
public struct VarDivActionHandler :
    IActionHandlerWithPreset<VarDivActionHandler, DynamicBuffer<VarSlot>, LocoStateMachineComponent, VarWithValue>
{
    public static void Execute(ref DynamicBuffer<VarSlot> vars, ref LocoStateMachineComponent machine,
        in VarWithValue preset, in StateMachineContext context)
    {
        var divisor = preset.GetValue(vars, machine);
        if (divisor != 0 && machine.TryGetVarSlotIndex(preset.Var.Hash, out var index)) vars[index].Value /= divisor;
    }
}
