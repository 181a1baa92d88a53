/*
 * The constructor takes references to all the components below from the row at once, so the entity
 * must be known to have them before the aspect is built; Types serves for that check. Reads go to
 * the components themselves and not to copies, so they show the values at the time of reading. As
 * a ref struct, the aspect can't be boxed or stored in a field of a class, so it is built anew for
 * each row.
 */
using Engine.Character;

namespace Pexa.Common.Animation;

/// <summary>Gives direct access to the components from which the parameters of a character's animator are calculated.
/// Systems skip an entity that lacks one of <see cref="Types"/>.</summary>
public readonly ref struct PredictedAnimatorAspect(Row row)
{
    /// <summary>
    /// Has to contain the component type of each reference field below, so a new field needs its
    /// type here too. It also names types without a field, such as DeferredImpulse and
    /// PhysicsCollider; an entity that lacks one of those is skipped as well.
    /// </summary>
    public static readonly ComponentType[] Types =
    [
        TypeOf<CharacterHitStopComponent>.Instance,
        TypeOf<CharacterWallHitComponent>.Instance,
        TypeOf<LandPredictionComponent>.Instance,
        TypeOf<WallCheckerComponent>.Instance,
        TypeOf<HitReactionComponent>.Instance,
        TypeOf<LocomotionComponent>.Instance,
        TypeOf<SlidingComponent>.Instance,
        TypeOf<TargetingComponent>.Instance,
        TypeOf<SelectedTarget>.Instance,
        TypeOf<FrameDataComponent>.Instance,
        TypeOf<CurrentInput>.Instance,
        TypeOf<ItemHandCharacter>.Instance,
        TypeOf<KinematicCharacterBody>.Instance,
        TypeOf<DeferredImpulse>.Instance,
        TypeOf<CharacterHit>.Instance,
        TypeOf<CharacterBodyProperties>.Instance,
        TypeOf<VelocityProjectionHit>.Instance,
        TypeOf<StatefulCharacterHit>.Instance,
        TypeOf<PhysicsCollider>.Instance,
        TypeOf<LocalTransform>.Instance,
        TypeOf<LocoStateMachineComponent>.Instance,
    ];

    /// <summary>
    /// The first readonly keeps the field from being pointed elsewhere, and the second forbids
    /// writing through it, so users of the aspect can read the character's state but not change it
    /// by these fields.
    /// </summary>
    public readonly ref readonly KinematicCharacterBody Body = ref row.Get<KinematicCharacterBody>();
    public readonly ref readonly LocalTransform Transform = ref row.Get<LocalTransform>();
    public readonly ref readonly FrameDataComponent FrameDataState = ref row.Get<FrameDataComponent>();
    public readonly ref readonly LocoStateMachineComponent Machine = ref row.Get<LocoStateMachineComponent>();
    public readonly ref readonly HitReactionComponent HitReactionState = ref row.Get<HitReactionComponent>();
    public readonly ref readonly WallCheckerComponent WallCheckerComponentData = ref row.Get<WallCheckerComponent>();
    public readonly ref readonly LandPredictionComponent LandPrediction = ref row.Get<LandPredictionComponent>();
    public readonly ref readonly SlidingComponent SlidingComponentData = ref row.Get<SlidingComponent>();
    public readonly ref readonly LocomotionComponent LocomotionComponentData = ref row.Get<LocomotionComponent>();
    public readonly ref readonly TargetingComponent TargetingComponentData = ref row.Get<TargetingComponent>();
    public readonly ref readonly CurrentInput CurrentInput = ref row.Get<CurrentInput>();
    public readonly ref readonly ItemHandCharacter ActiveItem = ref row.Get<ItemHandCharacter>();
    public readonly ref readonly CharacterHitStopComponent CharacterHitStopData =
        ref row.Get<CharacterHitStopComponent>();
    /// <summary>
    /// Refers to CharacterWallHitComponent, not to CharacterHit, which is also in Types but has no
    /// field.
    /// </summary>
    public readonly ref readonly CharacterWallHitComponent CharacterHitData = ref row.Get<CharacterWallHitComponent>();
    public readonly ref readonly SelectedTarget SelectedTarget = ref row.Get<SelectedTarget>();

    /// <summary>The stick of the character's current command.</summary>
    public Vector2 InputDirection => CurrentInput.Value.Direction;
}
