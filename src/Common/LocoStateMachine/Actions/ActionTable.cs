using Engine.Entities;
using Pexa.Common.LocoStateMachine.Serialization;
using static Pexa.Common.LocoStateMachine.Serialization.ActionMode;

namespace Pexa.Common.LocoStateMachine.Actions;

delegate void RunAction(in Row row, in PresetKey key, in StateMachineContext context);

/// <summary>Which code runs which action: one row each.</summary>
static class ActionTable
{
    const int HighestCode = (int)TargetSelectionPause;

    public static RunAction?[] Build()
    {
        var table = new RunAction?[HighestCode + 1];

        On<TimerStartActionHandler>(TimerStart);
        On<VarDivActionHandler>(VarDiv);

        return table;

        void On<T>(ActionMode code) where T : IActionHandler => table[(int)code] = T.Run;
    }
}
