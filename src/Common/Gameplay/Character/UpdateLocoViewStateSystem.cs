namespace Pexa.Common.Gameplay.Character;

/// <summary>Applies the slots that state machines have switched: objects appear or disappear, and colliders start or
/// stop colliding.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<AfterLocoStateMachineCommandBufferSystem>]
public sealed class UpdateLocoViewStateSystem : SystemBase
{
    Query _owners = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        _owners = Query().All<LocoViewSlotState, ViewLocoSlot>().Simulated();
    }

    protected override void OnUpdate()
    {
        CommandBuffer? commands = null;
        foreach (var row in _owners)
        {
            ref var state = ref row.Get<LocoViewSlotState>();
            if (
                state.EnableState == state.LastApplyEnableState
                && state.CollisionState == state.LastApplyCollisionState
            )
                continue;

            commands ??= World.Commands<EndPredictedSimulationCommandBufferSystem>();

            // Slots that are off are applied last: an object inside that of another slot is visible only while both
            // slots are on.
            Switch(row, state, true, commands);
            Switch(row, state, false, commands);
            state.LastApplyEnableState = state.EnableState;
            state.LastApplyCollisionState = state.CollisionState;
        }
    }

    /// <summary>Applies either the slots that are on, or those that are off.</summary>
    void Switch(in Row owner, in LocoViewSlotState state, bool on, CommandBuffer commands)
    {
        var slots = owner.Buffer<ViewLocoSlot>();
        for (var i = 0; i < Math.Min(slots.Length, LocoViewSlotStateExt.Size); i++)
        {
            if (slots[i].Value.IsNull || state.GetEnableState(i) != on)
                continue;
            if (owner.Has<SlotMember>())
            {
                SwitchLevelObject(owner, i, on, commands);
                continue;
            }
            commands.SetActive(slots[i].Value, on);
            if (slots[i].Is(SlotType.Collider))
                SetCollides(owner, slots[i].Value, on);
        }
    }

    void SwitchLevelObject(in Row owner, int slot, bool on, CommandBuffer commands)
    {
        foreach (ref readonly var member in owner.Buffer<SlotMember>())
            if (member.Slot == slot)
                commands.SetActive(member.Entity, on);
        foreach (ref readonly var shape in World.TryBuffer<SlotShape>(owner.Entity))
            if (shape.Slot == slot)
                World
                    .Get<PhysicsCollider>(shape.Body)
                    .MakeUnique(shape.Body)
                    ?.SetResponse(shape.Key, on ? shape.Response : CollisionResponse.None);
    }

    /// <summary>Switches the collision of those parts of the owner's collider that came from the entity
    /// `part`.</summary>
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
