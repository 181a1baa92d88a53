/*
 * Wraps one entity's row so that movement code can read and write the character's components in
 * place, without looking up the entity each time. Most properties hand out a reference into the
 * row or one of its buffers, so a write takes effect at once and there is nothing to store back.
 * An entity qualifies through the list of types, from which CharacterBlueprint.AddTo also builds a
 * character; a property for a further component therefore needs an entry there too. Several of
 * these components are also reached through CheckerAspect, whose probes fill in what the movement
 * then reads.
 */
using Engine.Character;

namespace Pexa.Common.Character;

/// <summary>Gives direct access to all components that a character's movement reads and writes. Only for entities that
/// have all of <see cref="Types"/>.</summary>
public readonly ref partial struct CharacterAspect(Row row, ReadOnlySpan<Vector3> touches = default)
{
    /// <summary>
    /// The row is readonly here, yet the components behind it are not: the properties return
    /// writable references even though the struct itself cannot change.
    /// </summary>
    readonly Row _row = row;

    /// <summary>Normals of the surfaces that stopped the character in its last movement.</summary>
    public readonly ReadOnlySpan<Vector3> Touches = touches;

    /// <summary>Components that an entity must have to be a character; systems skip an entity that lacks one.</summary>
    public static readonly ComponentType[] Types =
    [
        TypeOf<LocalTransform>.Instance,
        TypeOf<LocalToWorld>.Instance,
        TypeOf<PhysicsCollider>.Instance,
        TypeOf<KinematicCharacterBody>.Instance,
        TypeOf<CharacterBodyProperties>.Instance,
        TypeOf<CharacterHit>.Instance,
        TypeOf<VelocityProjectionHit>.Instance,
        TypeOf<DeferredImpulse>.Instance,
        TypeOf<StatefulCharacterHit>.Instance,
        TypeOf<CharacterControl>.Instance,
        TypeOf<CurrentInput>.Instance,
        TypeOf<GeneralInputComponent>.Instance,
        TypeOf<FlightInputBlendParams>.Instance,
        TypeOf<GroundSlopeSmooth>.Instance,
        TypeOf<CharacterGroundData>.Instance,
        TypeOf<CharacterHitStopComponent>.Instance,
        TypeOf<CharacterTauntData>.Instance,
        TypeOf<CharacterWallHitComponent>.Instance,
        TypeOf<ColliderInfo>.Instance,
        TypeOf<LandPredictionComponent>.Instance,
        TypeOf<LedgeGrabPointComponent>.Instance,
        TypeOf<PullUpCheckerComponent>.Instance,
        TypeOf<PullUpPointComponent>.Instance,
        TypeOf<WallCheckerComponent>.Instance,
        TypeOf<WallRunCheckerComponent>.Instance,
        TypeOf<Health>.Instance,
        TypeOf<KinematicAndDynamicMovement>.Instance,
        TypeOf<Knockout>.Instance,
        TypeOf<CharacterRootMotionComponent>.Instance,
        TypeOf<ExternalMovementDataComponent>.Instance,
        TypeOf<GetUpComponent>.Instance,
        TypeOf<HeatComponent>.Instance,
        TypeOf<HitReactionComponent>.Instance,
        TypeOf<LocomotionComponent>.Instance,
        TypeOf<LocomotionDebugComponent>.Instance,
        TypeOf<OverrideTargetComponent>.Instance,
        TypeOf<PullUpComponent>.Instance,
        TypeOf<SlidingComponent>.Instance,
        TypeOf<SplineInfoComponent>.Instance,
        TypeOf<TargetingComponent>.Instance,
        TypeOf<WallRunComponent>.Instance,
        TypeOf<WarpComponent>.Instance,
        TypeOf<RagDollConditionComponent>.Instance,
        TypeOf<SetEnableLocoSlotCommand>.Instance,
        TypeOf<CombatTarget>.Instance,
        TypeOf<SelectedTarget>.Instance,
        TypeOf<FrameDataComponent>.Instance,
        TypeOf<RaceCheckpointReachComponent>.Instance,
        TypeOf<ItemConsumableData>.Instance,
        TypeOf<ItemHandCharacter>.Instance,
        TypeOf<ItemPickupInteractionComponent>.Instance,
        TypeOf<LocoStateMachineComponent>.Instance,
        TypeOf<TimerSlot>.Instance,
        TypeOf<VarSlot>.Instance,
        TypeOf<ViewLocoSlot>.Instance,
        TypeOf<Identity>.Instance,
    ];

    /// <summary>
    /// Needed for calls that take the entity rather than its row, such as those of World.
    /// </summary>
    public Entity Entity => _row.Entity;

    /// <summary>
    /// Writing the rotation here leaves LocalToWorld as it was; Rotate updates both.
    /// </summary>
    public ref LocalTransform Transform => ref _row.Get<LocalTransform>();
    public ref KinematicCharacterBody CharacterBody => ref _row.Get<KinematicCharacterBody>();
    /// <summary>
    /// The slope limit in here is a cosine, not an angle: the blueprint turns its 50 degrees into
    /// about 0.643. A steeper limit is thus a smaller number, for instance 0.5 for 60 degrees.
    /// </summary>
    public ref CharacterBodyProperties CharacterBodyProperties => ref _row.Get<CharacterBodyProperties>();
    /// <summary>
    /// Buffers come by value rather than by reference, but the value is a handle to the entity's
    /// own list. The blueprint reserves room for 32 hits, so a tick with more contacts makes the
    /// list grow.
    /// </summary>
    public DynamicBuffer<CharacterHit> CharacterHits => _row.Buffer<CharacterHit>();

    public ref CharacterControl CharacterControl => ref _row.Get<CharacterControl>();
    public ref CurrentInput CurrentInput => ref _row.Get<CurrentInput>();
    /// <summary>
    /// A copy of the direction at the time of the call; to change the input, write through
    /// CurrentInput.
    /// </summary>
    public Vector2 InputDirection => CurrentInput.Value.Direction;
    /// <summary>
    /// The blueprint puts its input buffer durations in here, so replacing the whole component
    /// instead of single fields would lose them.
    /// </summary>
    public ref GeneralInputComponent GeneralInputComponentData => ref _row.Get<GeneralInputComponent>();

    /// <summary>
    /// The blueprint fills this from the same capsule and filter as the entity's PhysicsCollider.
    /// They are two components, so code that changes the shape has to keep both in step.
    /// </summary>
    public ref ColliderInfo ColliderInfo => ref _row.Get<ColliderInfo>();

    /// <summary>The character's capsule in its own space.</summary>
    public CapsuleGeometry Capsule => ColliderInfo.Collider;

    public ref KinematicAndDynamicMovement KinematicAndDynamicMovementData =>
        ref _row.Get<KinematicAndDynamicMovement>();
    public ref ExternalMovementDataComponent ExternalMovementDataComponent =>
        ref _row.Get<ExternalMovementDataComponent>();
    /// <summary>
    /// Part of the state that rolls back, so a value written in a tick that is predicted again is
    /// replaced by the result of the new run.
    /// </summary>
    public ref CharacterGroundData GroundData => ref _row.Get<CharacterGroundData>();
    public ref LocomotionComponent LocomotionComponentData => ref _row.Get<LocomotionComponent>();
    public ref LocomotionDebugComponent LocomotionDebugData => ref _row.Get<LocomotionDebugComponent>();
    public ref SlidingComponent SlidingComponentData => ref _row.Get<SlidingComponent>();
    public ref HeatComponent HeatComponentData => ref _row.Get<HeatComponent>();
    /// <summary>
    /// CheckerAspect hands out this component as writable too, so both the probes and the movement
    /// can change it.
    /// </summary>
    public ref WallRunComponent WallRunComponentData => ref _row.Get<WallRunComponent>();
    public ref PullUpComponent PullUpComponentData => ref _row.Get<PullUpComponent>();
    public ref WarpComponent CharacterWarpData => ref _row.Get<WarpComponent>();
    public ref GetUpComponent GetUpComponentData => ref _row.Get<GetUpComponent>();
    public ref SplineInfoComponent SplineInfoData => ref _row.Get<SplineInfoComponent>();
    public ref CharacterRootMotionComponent CharacterRootMotionData => ref _row.Get<CharacterRootMotionComponent>();

    /// <summary>
    /// This and the next five properties reach the same storage that CheckerAspect lets the probes
    /// write. Nothing is copied between the two, so the movement sees the results of the latest
    /// probing, or the defaults from the character's creation if nothing has been probed yet.
    /// </summary>
    public ref LandPredictionComponent LandPrediction => ref _row.Get<LandPredictionComponent>();
    public ref WallCheckerComponent WallCheckerComponentData => ref _row.Get<WallCheckerComponent>();
    public ref WallRunCheckerComponent WallRunCheckerComponentData => ref _row.Get<WallRunCheckerComponent>();
    public ref PullUpCheckerComponent PullUpCheckerComponentData => ref _row.Get<PullUpCheckerComponent>();
    public ref PullUpPointComponent PullUpPointComponentData => ref _row.Get<PullUpPointComponent>();
    public ref LedgeGrabPointComponent LedgeGrabPointComponentData => ref _row.Get<LedgeGrabPointComponent>();

    /// <summary>
    /// Starts at the blueprint's Hp, which is 1 unless the character's file says otherwise.
    /// </summary>
    public ref Health Health => ref _row.Get<Health>();
    public ref Knockout Knockout => ref _row.Get<Knockout>();
    public ref HitReactionComponent HitReactionState => ref _row.Get<HitReactionComponent>();
    /// <summary>
    /// The component stays on the character between hits, so its presence says nothing about a
    /// freeze. Ask HasHitStop with the current tick instead.
    /// </summary>
    public ref CharacterHitStopComponent CharacterHitStopData => ref _row.Get<CharacterHitStopComponent>();
    public ref CharacterWallHitComponent WallHitComponent => ref _row.Get<CharacterWallHitComponent>();
    public ref RagDollConditionComponent RagDollConditionComponentData => ref _row.Get<RagDollConditionComponent>();
    public ref FrameDataComponent FrameDataState => ref _row.Get<FrameDataComponent>();
    public ref TargetingComponent TargetingComponentData => ref _row.Get<TargetingComponent>();
    public ref OverrideTargetComponent OverrideTargetComponent => ref _row.Get<OverrideTargetComponent>();
    public ref CombatTarget CombatTargetData => ref _row.Get<CombatTarget>();
    public ref SelectedTarget SelectedTargetData => ref _row.Get<SelectedTarget>();
    public ref ItemHandCharacter ActiveItem => ref _row.Get<ItemHandCharacter>();
    public ref ItemConsumableData ItemConsumable => ref _row.Get<ItemConsumableData>();
    public ref ItemPickupInteractionComponent ItemPickupInteractionComponentData =>
        ref _row.Get<ItemPickupInteractionComponent>();

    public ref FlightInputBlendParams FlightInputBlendParams => ref _row.Get<FlightInputBlendParams>();
    public ref GroundSlopeSmooth GroundSlopeSmooth => ref _row.Get<GroundSlopeSmooth>();
    /// <summary>
    /// Present on every character, whether or not it taunts; check that StartTick is valid before
    /// using the taunt's id.
    /// </summary>
    public ref CharacterTauntData CharacterTauntData => ref _row.Get<CharacterTauntData>();
    public ref RaceCheckpointReachComponent CheckpointReach => ref _row.Get<RaceCheckpointReachComponent>();
    /// <summary>
    /// Unlike the references around it, this one is read-only, so movement code can look at the
    /// identity but not assign it.
    /// </summary>
    public ref readonly Identity Identity => ref _row.Get<Identity>();

    /// <summary>
    /// The blueprint sets up this component and the timer, variable and view slot buffers below
    /// from one and the same machine. Putting another machine in here without initialising those
    /// buffers again would leave them laid out for the old one.
    /// </summary>
    public ref LocoStateMachineComponent StateMachine => ref _row.Get<LocoStateMachineComponent>();
    public DynamicBuffer<TimerSlot> TimerSlots => _row.Buffer<TimerSlot>();
    public DynamicBuffer<VarSlot> VarSlots => _row.Buffer<VarSlot>();
    /// <summary>
    /// Each entry that CharacterSlot adds names the entity of one slot and the hash by which the
    /// machine knows it. That entity is inactive at first.
    /// </summary>
    public DynamicBuffer<ViewLocoSlot> Slots => _row.Buffer<ViewLocoSlot>();
    public DynamicBuffer<SetEnableLocoSlotCommand> SetEnableLocoSlotCommands => _row.Buffer<SetEnableLocoSlotCommand>();

    /// <summary>Turns the character about the vertical. The world matrix is turned too, so that this tick's frame
    /// already shows it.</summary>
    public void Rotate(float degrees)
    {
        // The local must be a reference; with a plain variable the next line would turn a copy and
        // the character would keep its old rotation.
        ref var transform = ref Transform;
        // The turn is multiplied from the left, so it is about the world's vertical and not the
        // character's own up axis, and a leaning character keeps its lean. Calls add up: 30 and
        // then 60 degrees turn it by 90.
        transform.Rotation = Rotations.AboutUp(degrees) * transform.Rotation;
        // Has to follow the new rotation, since the matrix is built from the whole transform as it
        // is now. A position written to Transform earlier is therefore taken over as well.
        _row.Get<LocalToWorld>().Value = transform.ToMatrix();
    }
}
