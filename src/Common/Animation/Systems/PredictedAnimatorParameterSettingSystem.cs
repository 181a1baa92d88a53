/*
 * Turns the simulated state of each character into animator parameters. OnUpdate reads the shared
 * presets and the server tick once into Rules, then hands each queried character to SetParameters,
 * which writes to that character's SetAnimationParameter buffer and keeps nothing between ticks.
 * The system runs after the predicted fixed steps, so it sees their results, and before
 * ApplyAnimationParameterFromProxySystem. Some values are copied as they are; speeds, signed
 * angles and clip speeds are computed here.
 */
using Engine.Animation;
using static Pexa.Utils.Animator.CharacterAnimatorConstants;

namespace Pexa.Common.Animation.Systems;

/// <summary>Sets the animator parameters that follow from how the characters move, fight and aim, in each tick that
/// simulates them.</summary>
[InGroup<PredictedGroup>]
[After<PredictedFixedStepGroup>]
[Before<ApplyAnimationParameterFromProxySystem>]
public sealed class PredictedAnimatorParameterSettingSystem : SystemBase
{
    static readonly ParameterKey _moveSpdCurrent = new(MoveSpdCurrent),
        _moveSpdInput = new(MoveSpdInput),
        _grounded = new(IsGrounded),
        _wallRunDir = new(WallRunDir),
        _wallTrickInputDirection = new(WallTrickInputDirection),
        _slideInputOx = new(SlideInputOx),
        _slideInputOy = new(SlideInputOy),
        _slidingDirDifference = new(SlidingDirDifference),
        _expectedVerticalLandingSpeed = new(ExpectedVerticalLandingSpeed),
        _expectedTimeToLand = new(ExpectedTimeToLand),
        _landingSurfaceSlope = new(LandingSurfaceSlope),
        _noLandingPredicted = new(NoLandingPredicted),
        _verSpeed = new(VerSpeed),
        _horSpeed = new(HorSpeed),
        _dirDifferenceRunInputToVelocity = new(DirDifferenceRunInputToVelocity),
        _hitReactionAngle = new(HitReactionAngle),
        _hitReactionWeight = new(HitReactionWeight),
        _hitReactionHeight = new(HitReactionHeight),
        _statePlayTrick = new(StatePlayTrickGeneral),
        _statePlayTrickSecond = new(StatePlayTrickGeneralSecond),
        _trickSpeedMlt = new(TrickSpeedMlt),
        _hitReaction_multiplier = new(HitReactionMultiplier),
        _frameDataBlend = new(FrameDataBlend),
        _verticalTargetingAngle = new(RWVerticalTargetingAngle),
        _wallHitAngle = new(HitWallAngle),
        _itemID = new(ItemID),
        _itemSkinID = new(ItemSkinID),
        _hitReactionStart = new(HitReactionStateTrigger),
        _horizontalYaw = new(HorizontalYaw);

    Query _characters = null!;

    protected override void OnCreate()
    {
        // OnUpdate fetches its singletons without checking that they exist, so each one it reads
        // has to be required here.
        Require<HitStopPresetStorageSingleton>();
        Require<NetworkTime>();
        Require<TickRate>();
        Require<TrickSeriesTableSingletonStorage>();
        Require<CheckersPresets>();
        _characters = Query().All(PredictedAnimatorAspect.Types).All<SetAnimationParameter, Simulate>();
    }

    protected override void OnUpdate()
    {
        var rules = new Rules(
            World.Singleton<CheckersPresets>().LandPredictPreset.MaxPredictTime,
            World.Singleton<TrickSeriesTableSingletonStorage>(),
            World.Singleton<HitStopPresetStorageSingleton>(),
            World.Singleton<NetworkTime>().ServerTick
        );
        foreach (var row in _characters)
            SetParameters(new PredictedAnimatorAspect(row), row.Buffer<SetAnimationParameter>(), rules);
    }

    readonly record struct Rules(
        float MaxFallTime,
        TrickSeriesTableSingletonStorage Tricks,
        HitStopPresetStorageSingleton HitStops,
        NetworkTick Now
    );

    static void SetParameters(
        in PredictedAnimatorAspect character,
        DynamicBuffer<SetAnimationParameter> animator,
        in Rules rules
    )
    {
        var velocity = character.LocomotionComponentData.CachedRelativeVelocity;
        var stick = character.InputDirection;
        animator.SetParameterValue(_moveSpdCurrent, velocity.Length());
        // Dot product of horizontal velocity and stick, the stick's Y pairing with the velocity's
        // Z. Velocity (3, 0, 4) and stick (0, 1) give 4, while the length above is 5. The absolute
        // value makes moving against the stick count like moving with it.
        animator.SetParameterValue(_moveSpdInput, MathF.Abs(velocity.X * stick.X + velocity.Z * stick.Y));
        animator.SetParameterValue(_grounded, character.Body.IsGrounded);

        var forward = character.Transform.Forward;
        var wall = character.WallCheckerComponentData.WallNormal;
        // The Y part of the cross product of forward and wall normal, so the sign tells the side.
        // Forward (0, 0, 1) gives 1 with normal (1, 0, 0) and -1 with (-1, 0, 0); facing the wall
        // squarely gives 0.
        animator.SetParameterValue(_wallRunDir, forward.Z * wall.X - forward.X * wall.Z);
        animator.SetParameterValue(
            _wallTrickInputDirection,
            character.WallCheckerComponentData.InversedWallAndInputAngle
        );

        animator.SetParameterValue(_slideInputOx, character.SlidingComponentData.SmoothInputDir.X);
        animator.SetParameterValue(_slideInputOy, character.SlidingComponentData.SmoothInputDir.Y);
        animator.SetParameterValue(_slidingDirDifference, character.SlidingComponentData.SlidingDirDifference);

        ref readonly var landing = ref character.LandPrediction;
        animator.SetParameterValue(_expectedVerticalLandingSpeed, landing.ExpectedVerticalLandingSpeed);
        // When no landing is predicted, the longest prediction time replaces ExpectedTimeToLand;
        // _noLandingPredicted below tells the two cases apart.
        animator.SetParameterValue(
            _expectedTimeToLand,
            landing.JumpIntoAbyss ? rules.MaxFallTime : landing.ExpectedTimeToLand
        );
        animator.SetParameterValue(_landingSurfaceSlope, landing.SurfaceSlope);
        animator.SetParameterValue(_noLandingPredicted, landing.JumpIntoAbyss);

        var relative = character.Body.RelativeVelocity;
        animator.SetParameterValue(_verSpeed, relative.Y);
        // Leaves out Y, which _verSpeed carries with its sign: (3, -2, 4) gives 5 here and -2
        // there.
        animator.SetParameterValue(_horSpeed, MathF.Sqrt(relative.X * relative.X + relative.Z * relative.Z));
        animator.SetParameterValue(
            _dirDifferenceRunInputToVelocity,
            character.LocomotionComponentData.DirDiffInputToVelocity
        );

        // The trigger below needs a valid finish tick and is set only in the tick after the state
        // was entered: entry at tick 100 sets it at 101, not at 100 or 102.
        ref readonly var hit = ref character.HitReactionState;
        animator.SetParameterValue(_hitReactionAngle, hit.HitAngle);
        animator.SetParameterValue(_hitReactionWeight, hit.HitReactionWeight);

        // A second hit finds the victim in the same state, so nothing else would restart the clip.
        if (hit.HitReactionFinishTick.IsValid && rules.Now.TicksSince(character.Machine.EntryTimeInState) == 1)
            animator.SetTrigger(_hitReactionStart);
        animator.SetParameterValue(_hitReactionHeight, (float)hit.AffectedBodyPart);

        var attack = character.FrameDataState;
        // At most one of these two flags is true: the slot picks which, and both are false while
        // frame data is disabled.
        animator.SetParameterValue(_statePlayTrick, attack.FrameDataEnabled && attack.IsFirstAttackSlot);
        animator.SetParameterValue(_statePlayTrickSecond, attack.FrameDataEnabled && !attack.IsFirstAttackSlot);

        ref readonly var item = ref character.ActiveItem;
        ref readonly var stop = ref character.CharacterHitStopData;
        var stopped = stop.TimeToPlayHitStop(rules.Now);
        // HasItem has to come first, as it supplies the preset that GetPreset takes. An ID without
        // a preset gives speed 0 for the time of the hit stop, both for the attack and for the hit
        // reaction.
        var hitStopSpeed = rules.HitStops.HasItem(stop.HitStopPresetID, out var preset)
            ? rules.HitStops.GetPreset(preset).SpeedMultiplier
            : 0;
        animator.SetParameterValue(
            _trickSpeedMlt,
            stopped ? hitStopSpeed : rules.Tricks.GetFrameDataBlob(attack, attack.ItemWithFrameDataBegin).ClipSpeed
        );
        animator.SetParameterValue(_hitReaction_multiplier, stopped ? hitStopSpeed : 1);
        animator.SetParameterValue(_frameDataBlend, (int)attack.BlendType);

        var aim = Vector3.Transform(Vector3.UnitZ, character.TargetingComponentData.TargetingVerticalDirection);
        // The angle to the unrotated Z axis gets its sign from aim.Y: positive when aiming up,
        // negative when aiming down.
        animator.SetParameterValue(_verticalTargetingAngle, MathHelper.Angle(aim, Vector3.UnitZ) * SignOf(aim.Y));
        animator.SetParameterValue(_wallHitAngle, character.CharacterHitData.HitAngle);
        animator.SetParameterValue(_itemID, (int)item.Type);
        animator.SetParameterValue(_itemSkinID, item.SkinId);
        // Dropping the height difference keeps a target's elevation out of the yaw.
        var toTarget = EngineMathExtensions.ProjectOntoPlane(
            character.SelectedTarget.Position - character.Transform.Position,
            Vector3.UnitY
        );
        // The sign is that of the Y part of the cross product of forward and toTarget: facing (0,
        // 0, 1), a target towards +X gives a positive yaw, one towards -X a negative one. Without
        // a target the yaw is 0, whatever position SelectedTarget holds.
        animator.SetParameterValue(
            _horizontalYaw,
            !character.SelectedTarget.HasTarget
                ? 0
                : MathHelper.Angle(forward, toTarget) * SignOf(forward.Z * toTarget.X - forward.X * toTarget.Z)
        );
    }

    /// <summary>Returns the sign of a value; 0 also for NaN, which a server may send.</summary>
    static int SignOf(float value) => float.IsNaN(value) ? 0 : MathF.Sign(value);
}
