/*
 * Wraps one entity's row for the code that probes the level around a character, and splits its
 * components by direction. What the probes take as input, such as the transform, the body and the
 * contacts, comes out read-only, while the components for their results come out as writable
 * references. CharacterAspect reaches the same storage, so the movement sees the results without
 * any copying. CharacterBlueprint.AddTo adds the listed types together with those of
 * CharacterAspect.
 */
using Engine.Character;

namespace Pexa.Common.Character.Checkers;

/// <summary>Gives direct access to all components that the probes of a character's surroundings read and
/// write.</summary>
public readonly ref struct CheckerAspect(Row row)
{
    readonly Row _row = row;

    /// <summary>Components that an entity must have for its surroundings to be probed.</summary>
    public static readonly ComponentType[] Types =
    [
        TypeOf<LocalTransform>.Instance,
        TypeOf<KinematicCharacterBody>.Instance,
        TypeOf<CharacterBodyProperties>.Instance,
        TypeOf<CharacterHit>.Instance,
        TypeOf<ColliderInfo>.Instance,
        TypeOf<LocoStateMachineComponent>.Instance,
        TypeOf<GeneralInputComponent>.Instance,
        TypeOf<KinematicAndDynamicMovement>.Instance,
        TypeOf<WallRunComponent>.Instance,
        TypeOf<DistanceToGroundComponent>.Instance,
        TypeOf<LandPredictionComponent>.Instance,
        TypeOf<WallCheckerComponent>.Instance,
        TypeOf<WallRunCheckerComponent>.Instance,
        TypeOf<PullUpCheckerComponent>.Instance,
        TypeOf<PullUpPointComponent>.Instance,
        TypeOf<LedgeGrabPointComponent>.Instance,
    ];

    /// <summary>
    /// Read-only from here down to the movement data, so a probe cannot move the character or alter
    /// its state by accident.
    /// </summary>
    public ref readonly LocalTransform Transform => ref _row.Get<LocalTransform>();
    public ref readonly KinematicCharacterBody CharacterBody => ref _row.Get<KinematicCharacterBody>();
    public ref readonly CharacterBodyProperties CharacterBodyProperties => ref _row.Get<CharacterBodyProperties>();
    /// <summary>
    /// A view of the contacts as they are at the time of the call. Its length is fixed, so fetch it
    /// again after hits have been added.
    /// </summary>
    public ReadOnlySpan<CharacterHit> CharacterHits => _row.Buffer<CharacterHit>().Span;
    public ref readonly ColliderInfo ColliderInfo => ref _row.Get<ColliderInfo>();
    public ref readonly LocoStateMachineComponent StateMachine => ref _row.Get<LocoStateMachineComponent>();
    public ref readonly GeneralInputComponent GeneralInputComponentData => ref _row.Get<GeneralInputComponent>();
    public ref readonly KinematicAndDynamicMovement KinematicAndDynamicMovementData =>
        ref _row.Get<KinematicAndDynamicMovement>();

    /// <summary>
    /// The writable part begins here. This component is state that the movement can change too, so
    /// assigning a whole new value would also discard what the movement stored in it.
    /// </summary>
    public ref WallRunComponent WallRunComponentData => ref _row.Get<WallRunComponent>();
    /// <summary>
    /// The one component of this list that CharacterAspect.Types lacks; an entity could pass as a
    /// character there and still not qualify for probing.
    /// </summary>
    public ref DistanceToGroundComponent DistanceToGroundComponentData => ref _row.Get<DistanceToGroundComponent>();
    public ref LandPredictionComponent LandPrediction => ref _row.Get<LandPredictionComponent>();
    public ref WallCheckerComponent WallCheckerComponentData => ref _row.Get<WallCheckerComponent>();
    public ref WallRunCheckerComponent WallRunCheckerComponentData => ref _row.Get<WallRunCheckerComponent>();
    public ref PullUpCheckerComponent PullUpCheckerComponentData => ref _row.Get<PullUpCheckerComponent>();
    public ref PullUpPointComponent PullUpPointComponentData => ref _row.Get<PullUpPointComponent>();
    public ref LedgeGrabPointComponent LedgeGrabPointComponentData => ref _row.Get<LedgeGrabPointComponent>();
}
