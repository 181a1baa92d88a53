/*
 * Bundles references to one character's components and buffers, so that FrameDataSystem and the
 * interval processors can change them in place without looking them up again. Query selects the
 * rows from which the constructor can be called: it names every component and buffer fetched here,
 * so a field added for another component needs an entry there too. The fields marked readonly
 * twice can only be read through the aspect; the other references also allow writing. The two
 * timing methods count from FrameDataBeginTime, hence from the current combo step and not from the
 * start of the series.
 */
using Engine.Character;
using Pexa.Utils.Animator;

namespace Pexa.Common.Combat.FrameData;

/// <summary>Gives direct access to all components of a character that its attacks read and write.</summary>
public readonly ref struct FrameDataAspect(Row row)
{
    public readonly Entity Entity = row.Entity;
    public readonly ref readonly CurrentInput CurrentInput = ref row.Get<CurrentInput>();
    public readonly ref readonly CharacterControl Control = ref row.Get<CharacterControl>();
    public readonly ref readonly ColliderInfo ColliderInfo = ref row.Get<ColliderInfo>();
    /// <summary>
    /// BufferedAttackStartTick in it is set to the present tick when a tap should carry over from
    /// an ending attack to a new one.
    /// </summary>
    public readonly ref GeneralInputComponent GeneralInputComponentData = ref row.Get<GeneralInputComponent>();
    public readonly ref FrameDataComponent FrameDataState = ref row.Get<FrameDataComponent>();
    public readonly ref OverrideAnimationState OverrideAnimatorState = ref row.Get<OverrideAnimationState>();
    /// <summary>
    /// While it has a target, the position is copied into FrameDataState each tick, so the last
    /// known position remains when the target is lost.
    /// </summary>
    public readonly ref SelectedTarget SelectedTarget = ref row.Get<SelectedTarget>();
    public readonly ref readonly KinematicCharacterBody Body = ref row.Get<KinematicCharacterBody>();
    /// <summary>
    /// Its type chooses the clip when a combo step begins. The step then keeps to
    /// ItemWithFrameDataBegin, and the combo goes on only while both are equal.
    /// </summary>
    public readonly ref ItemHandCharacter ActiveItem = ref row.Get<ItemHandCharacter>();
    public readonly ref KinematicAndDynamicMovement KinematicAndDynamicData =
        ref row.Get<KinematicAndDynamicMovement>();
    public readonly ref ExternalMovementDataComponent ExternalMovementData =
        ref row.Get<ExternalMovementDataComponent>();
    public readonly ref ItemConsumableData ItemConsumable = ref row.Get<ItemConsumableData>();
    /// <summary>
    /// Cleared at the start of each combo step, so the next blow can hit the same targets again.
    /// </summary>
    public readonly DynamicBuffer<FrameDataAffectedTargetData> FrameDataAffectedTargets =
        row.Buffer<FrameDataAffectedTargetData>();
    public readonly DynamicBuffer<CharacterViewItemsVisuals> ItemsVisuals = row.Buffer<CharacterViewItemsVisuals>();
    public readonly ref CharacterShakeComponent CharacterShakeComponent = ref row.Get<CharacterShakeComponent>();
    public readonly ref CharacterCameraShakeComponent CharacterCameraShakeComponent =
        ref row.Get<CharacterCameraShakeComponent>();
    /// <summary>
    /// Reset when an attack starts from idle, but not between combo steps.
    /// </summary>
    public readonly ref CharacterHitStopComponent CharacterHitStopComponent = ref row.Get<CharacterHitStopComponent>();
    public readonly ref readonly PlayerLink PlayerLink = ref row.Get<PlayerLink>();
    public readonly ref readonly LocoStateMachineComponent LocoStateMachineComponent =
        ref row.Get<LocoStateMachineComponent>();
    public readonly ref CharacterRootMotionComponent CharacterRootMotionComponentData =
        ref row.Get<CharacterRootMotionComponent>();
    public readonly ref readonly OverrideTargetComponent OverrideTargetComponent =
        ref row.Get<OverrideTargetComponent>();
    public readonly ref LocalTransform Transform = ref row.Get<LocalTransform>();
    public readonly DynamicBuffer<CharacterHit> Hits = row.Buffer<CharacterHit>();
    public readonly ref CharacterWallHitComponent CharacterWallHitComponent = ref row.Get<CharacterWallHitComponent>();
    public readonly DynamicBuffer<SetPickupAnimationParameter> PickupsAnimator =
        row.Buffer<SetPickupAnimationParameter>();

    /// <summary>Finds the characters that can fight. An entity that lacks one of these components is skipped.</summary>
    public static QueryBuilder Query(World world) =>
        world
            .Query()
            .All<CurrentInput, CharacterControl, ColliderInfo, GeneralInputComponent>()
            .All<FrameDataComponent, OverrideAnimationState, SelectedTarget, KinematicCharacterBody>()
            .All<ItemHandCharacter, KinematicAndDynamicMovement, ExternalMovementDataComponent, ItemConsumableData>()
            .All<
                FrameDataAffectedTargetData,
                CharacterViewItemsVisuals,
                CharacterShakeComponent,
                CharacterCameraShakeComponent
            >()
            .All<CharacterHitStopComponent, PlayerLink, LocoStateMachineComponent, CharacterRootMotionComponent>()
            .All<OverrideTargetComponent, LocalTransform, CharacterHit, CharacterWallHitComponent>()
            .All<SetPickupAnimationParameter>()
            .Simulated();

    /// <summary>
    /// Gives 0 in the tick in which a combo step begins. Ticks spent in a hit stop are taken out
    /// when it ends, by moving the begin time forward: with a begin at 100, a stop from 105 to 111
    /// and no start offset, the begin becomes 106, so tick 111 gives 5, as tick 105 did.
    /// </summary>
    public int TicksSinceBegin(NetworkTick tick) => tick.TicksSince(FrameDataState.FrameDataBeginTime);

    /// <summary>Evaluates a curve at the present tick, with the curve's length stretched over the whole
    /// attack.</summary>
    public float EvaluateOverAttack(BlobAnimationCurve curve, FrameDataBlob blob, in WorldContext world) =>
        curve.Evaluate(
            curve.MinTime
                + (curve.MaxTime - curve.MinTime)
                    * TicksSinceBegin(world.CurrentTick)
                    / new ClipTicks(blob, world.DT).Length
        );
}
