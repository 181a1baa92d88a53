using Engine.Entities;
using Pexa.Common.Structs;
using static Pexa.Common.LocoStateMachine.Conditions.ConditionType;

namespace Pexa.Common.LocoStateMachine.Conditions;

delegate bool CheckCondition(in Row row, in ConditionValue value, in WorldContext world);

/// <summary>Which code runs which condition: one row each.</summary>
static class ConditionTable
{
    const int HighestCode = (int)Collision_Knockout;

    public static CheckCondition?[] Build()
    {
        var table = new CheckCondition?[HighestCode + 1];

        On<Missing>(Error);
        On<AlwaysTrue>(System_AlwaysTrue);
        On<OneFixedUpdate>(Timeline_OneFixedUpdate);
        On<TimeInState>(Timeline_TimeInState);
        On<Grounded>(Character_Grounded);

        return table;

        void On<T>(ConditionType code) where T : ICondition => table[(int)code] = T.Evaluate;
    }
}
