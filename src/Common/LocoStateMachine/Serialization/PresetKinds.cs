/*
 * Tells the baker which type to convert an authored preset to. MachineBake looks up a feature or
 * action after parsing its name, and hands the type to Preset. An entry makes the preset
 * compulsory, and a missing entry makes giving one an error, so adding or removing a line here
 * changes which authored machines are accepted.
 */
using Pexa.AuthoredAssets.Presets;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Combat;
using Pexa.Common.ImpactEffects.Settings;
using Pexa.Common.LocoStateMachine.Conditions.MovingPlatform;
using Pexa.Common.LocoStateMachine.Presets;
using Pexa.Common.LocoStateMachine.Settings;
using Pexa.Common.Presets;
using Pexa.Generated;
using Pexa.Presets;

namespace Pexa.Common.LocoStateMachine.Serialization;

/// <summary>Which preset a feature or action takes. Those that are not here take none.</summary>
static class PresetKinds
{
    /// <summary>
    /// With JumpPreset listed, "Jump": true is reported as lacking its preset, while "Jump": "high"
    /// reads presets/high.json. FrameData has the type int, for which Read also accepts the name of
    /// a TrickSeriesType. The preset of PlayEffectInState is checked further after conversion, as
    /// it must have its "IntervalEffects". Features looks up the parsed value before merging it
    /// into the mask, so a key has to equal the value of one feature name.
    /// </summary>
    public static readonly IReadOnlyDictionary<LocoFeatureMask, Type> OfFeatures = new Dictionary<LocoFeatureMask, Type>
    {
        [LocoFeatureMask.AirControl] = typeof(AirControlPreset),
        [LocoFeatureMask.AnimationRootMotion] = typeof(RootMotionPreset),
        [LocoFeatureMask.BodyRotation] = typeof(FollowingAnimatorPreset),
        [LocoFeatureMask.CameraTargetRecenter] = typeof(CameraTargetRecenterPreset),
        [LocoFeatureMask.ConstantAcceleration] = typeof(ConstantAccelerationPreset),
        [LocoFeatureMask.DisableCollisions] = typeof(DisableCollisionsPreset),
        [LocoFeatureMask.FrameData] = typeof(int),
        [LocoFeatureMask.GeneralInput] = typeof(GeneralInputPreset),
        [LocoFeatureMask.GetUp] = typeof(GetUpPreset),
        [LocoFeatureMask.Heat] = typeof(HeatPreset),
        [LocoFeatureMask.HitInvincibility] = typeof(HitInvincibilityPreset),
        [LocoFeatureMask.HitReaction] = typeof(HitReactionPreset),
        [LocoFeatureMask.Jump] = typeof(JumpPreset),
        [LocoFeatureMask.Locomotion] = typeof(LocomotionPreset),
        [LocoFeatureMask.NoClip] = typeof(NoClipPreset),
        [LocoFeatureMask.PullUp] = typeof(PullUpPreset),
        [LocoFeatureMask.Sliding] = typeof(SlidingPreset),
        [LocoFeatureMask.Zipline] = typeof(SplineMovementPreset),
        [LocoFeatureMask.Targeting] = typeof(TargetingPreset),
        [LocoFeatureMask.OverrideTargetSelection] = typeof(TargetSelectionOverridePresetData),
        [LocoFeatureMask.WallHitRotation] = typeof(WallHitPresetData),
        [LocoFeatureMask.WallJump] = typeof(WallJumpPreset),
        [LocoFeatureMask.ProceduralWallRun] = typeof(ProceduralWallRunPreset),
        [LocoFeatureMask.Warp] = typeof(WarpToPointPreset),
        [LocoFeatureMask.PlayEffectInState] = typeof(LocoSMVisualEffectsPreset),
    };

    /// <summary>
    /// For Ref, LocoViewSlot, ItemType and MovingPlatformSMData, a string is the value itself. For
    /// the other types here it names a file of presets, so a new type written as a name must also
    /// be added to WrittenAsName in MachineBake. CheckKindOfName takes TimerReset as the one action
    /// with a Ref that wants a timer, and expects a variable for the rest. Another timer action of
    /// type Ref would have to be added there, or its correct use would be reported.
    /// </summary>
    public static readonly IReadOnlyDictionary<ActionMode, Type> OfActions = new Dictionary<ActionMode, Type>
    {
        [ActionMode.AddVelocity] = typeof(AddVelocityPreset),
        [ActionMode.ColorFill] = typeof(ColorFillPreset),
        [ActionMode.Slots_DispenserEnable] = typeof(LocoViewSlot),
        [ActionMode.Slots_DispenserDisable] = typeof(LocoViewSlot),
        [ActionMode.EffectSpawn] = typeof(ImpactEffectActionPreset),
        [ActionMode.Slots_EnableEntity] = typeof(LocoViewSlot),
        [ActionMode.Slots_DisableEntity] = typeof(LocoViewSlot),
        [ActionMode.Slots_DisableCollisions] = typeof(LocoViewSlot),
        [ActionMode.Slots_EnableCollisions] = typeof(LocoViewSlot),
        [ActionMode.AddHeat] = typeof(AddHeatPreset),
        [ActionMode.Slot_HitMark_Update] = typeof(LocoViewSlot),
        [ActionMode.Slot_HitMark_Reset] = typeof(LocoViewSlot),
        [ActionMode.Slots_MovingPlatformStart] = typeof(LocoViewSlot),
        [ActionMode.Slots_MovingPlatformStop] = typeof(LocoViewSlot),
        [ActionMode.Slots_MovingPlatfromReset] = typeof(MovingPlatformSMData),
        [ActionMode.Slots_MovingPlatformSetWaypoint] = typeof(MovingPlatformForceMovementPreset),
        [ActionMode.OverrideDeathCard] = typeof(OverrideDeathCardPreset),
        [ActionMode.TargetSelectionPause] = typeof(PauseTargetSelectionPreset),
        [ActionMode.SetPlayerHealth] = typeof(float),
        [ActionMode.Shake] = typeof(ShakePreset),
        [ActionMode.SpawnItem] = typeof(ItemType),
        [ActionMode.SpawnItemFromQueue] = typeof(LocoViewSlot),
        [ActionMode.TimerStart] = typeof(TimerWithValue),
        [ActionMode.TimerReset] = typeof(Ref),
        [ActionMode.VarSet] = typeof(VarWithValue),
        [ActionMode.VarAdd] = typeof(VarWithValue),
        [ActionMode.VarSub] = typeof(VarWithValue),
        [ActionMode.VarMul] = typeof(VarWithValue),
        [ActionMode.VarDiv] = typeof(VarWithValue),
        [ActionMode.VarInc] = typeof(Ref),
        [ActionMode.VarDec] = typeof(Ref),
        [ActionMode.VarReset] = typeof(Ref),
    };
}
