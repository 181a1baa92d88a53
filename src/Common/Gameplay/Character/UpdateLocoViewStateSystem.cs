using Engine.Entities;
using Engine.Physics;
using Pexa.Common.LocoStateMachine;

namespace Pexa.Common.Gameplay.Character;

/// <summary>Makes the world follow the slots that machines have switched: what is in a slot is there or not, and a
/// collider collides or not.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<AfterLocoStateMachineCommandBufferSystem>]
public sealed class UpdateLocoViewStateSystem : SystemBase
{
    Query owners = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        owners = Query().All<LocoViewSlotState, ViewLocoSlot>().Simulated();
    }

    protected override void OnUpdate()
    {
        CommandBuffer? commands = null;
        foreach (var row in owners)
        {
            ref var state = ref row.Get<LocoViewSlotState>();
            if (
                state.EnableState == state.LastApplyEnableState
                && state.CollisionState == state.LastApplyCollisionState
            )
                continue;

            commands ??= World.Commands<EndPredictedSimulationCommandBufferSystem>();
            var slots = row.Buffer<ViewLocoSlot>();
            for (var i = 0; i < Math.Min(slots.Length, LocoViewSlotStateExt.Size); i++)
            {
                if (slots[i].Value.IsNull)
                    continue;
                var on = state.GetEnableState(i);
                commands.SetActive(slots[i].Value, on);
                if (slots[i].Type.HasFlag(SlotType.Collider))
                    SetCollides(row, slots[i].Value, on);
            }
            state.LastApplyEnableState = state.EnableState;
            state.LastApplyCollisionState = state.CollisionState;
        }
    }

    /// <summary>Switches the parts of the owner's collider that came from an entity.</summary>
    static void SetCollides(in Row owner, Entity part, bool on)
    {
        if (!owner.Has<PhysicsCollider>())
            return;
        foreach (ref readonly var pair in owner.Buffer<ColliderKeyEntityPair>())
            if (pair.Entity == part)
                owner
                    .Get<PhysicsCollider>()
                    .MakeUnique(owner.Entity)
                    ?.SetResponse(
                        pair.Key,
                        on ? CollisionResponse.CollideRaiseCollisionEvents : CollisionResponse.None
                    );
    }
}
