using Engine.Character;

namespace Pexa.Common.Gameplay.Character;

/// <summary>Runs the state machines of characters, and applies what their new states ask for: animator parameters, view
/// slots and taunts. The features of a new state take effect in the next tick.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<LocoStateMachineSystem>]
[Before<AfterLocoStateMachineCommandBufferSystem>]
public sealed class CharacterLocoStateMachineSystem : MachinesSystem
{
    protected override void OnCreate()
    {
        base.OnCreate();
        Require<TauntClipsData>();
        Require<TauntClipsAnimationsData>();
    }

    protected override QueryBuilder Machines() =>
        Query()
            .All<LocoStateMachineComponent, CharacterTag, ContinuesLocoConditionData, ViewLocoSlot>()
            .All<SetAnimationParameter, SetPickupAnimationParameter, DelayedAnimatorParam, DelayedPickupAnimatorParam>()
            .All<SetEnableLocoSlotCommand, OverrideAnimationState, PlayerLink, LocoViewSlotState>()
            .All<KinematicCharacterBody, LocalTransform, CurrentInput, CharacterTauntData>();

    protected override void AfterTick(in Row row, in StateMachineContext context)
    {
        ref var machine = ref row.Get<LocoStateMachineComponent>();
        UpdateAnimatorHandle.Execute(
            ref machine,
            row.Buffer<SetAnimationParameter>(),
            row.Buffer<SetPickupAnimationParameter>(),
            row.Buffer<DelayedAnimatorParam>(),
            row.Buffer<DelayedPickupAnimatorParam>(),
            context.WorldContext
        );
        CharacterSetEnableLocoSlotProcessCommandHandler.Execute(World, row, context);
        PlayCharacterTauntHandler.Execute(World, row, context);
    }
}
