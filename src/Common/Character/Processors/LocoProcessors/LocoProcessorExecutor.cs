using System.Runtime.CompilerServices;

namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Runs the processors that the character's state enables: first those that start or finish in this tick, then
/// the updates. Within each pass they run in the order of <see cref="Run"/>.</summary>
public static class LocoProcessorExecutor
{
    public enum ProcessorStatus
    {
        None,
        Start,
        Update,
        Finish,
        Restart,
    }

    enum Pass
    {
        StartAndFinish,
        Update,
    }

    public static void Execute(CharacterAspect character, in WorldContext world)
    {
        // Copied before anything runs, so that a processor that changes the machine doesn't affect this tick.
        var machine = character.StateMachine;
        Run(Pass.StartAndFinish, machine, character, world);
        Run(Pass.Update, machine, character, world);
        character.StateMachine.TransitionToTheSameState = false;
    }

    /// <summary>Says whether a feature starts, goes on or ends in this tick. When the state changes to another that
    /// also has the feature, the feature restarts.</summary>
    public static ProcessorStatus GetProcessorStatus(in LocoStateMachineComponent machine, LocoFeatureMask feature)
    {
        if (!machine.IsEnabled(feature))
            return machine.IsFinish(feature) ? ProcessorStatus.Finish : ProcessorStatus.None;
        if (machine.IsRestart(feature))
            return ProcessorStatus.Restart;
        return machine.StateOnPreviousTick != machine.CurrentState ? ProcessorStatus.Start : ProcessorStatus.Update;
    }

    static void Run(Pass pass, in LocoStateMachineComponent machine, CharacterAspect character, in WorldContext world)
    {
        Step<GeneralInputProcessor, GeneralInputPreset>(pass, machine, character, world);
        Step<AnimationRootMotionProcessor, RootMotionPreset>(pass, machine, character, world);
        Step<BodyRotationProcessor, FollowingAnimatorPreset>(pass, machine, character, world);
        Step<CameraTargetRecenter, CameraTargetRecenterPreset>(pass, machine, character, world);
        Always<CapsuleSizeProcessor>(pass, character, world);
        Step<ConstantAccelerationProcessor, ConstantAccelerationPreset>(pass, machine, character, world);
        Always<DisableCollisionsProcessor>(pass, character, world);
        Step<WallRunProcessor, ProceduralWallRunPreset>(pass, machine, character, world);
        Step<DisableEnemiesTargetSelection>(pass, machine, character, world);
        Step<DisablePickupInteractionProcessor>(pass, machine, character, world);
        Step<JumpProcessor, JumpPreset>(pass, machine, character, world);
        Step<FrameDataPresetLinkProcessor, int>(pass, machine, character, world);
        Step<LocomotionProcessor, LocomotionPreset>(pass, machine, character, world);
        Step<GetUpProcessor, GetUpPreset>(pass, machine, character, world);
        Step<WallJumpProcessor, WallJumpPreset>(pass, machine, character, world);
        Step<HeatProcessor, HeatPreset>(pass, machine, character, world);
        Step<HitInvincibilityProcessor, HitInvincibilityPreset>(pass, machine, character, world);
        Always<IntercharacterProcessor>(pass, character, world);
        Step<AirControlProcessor, AirControlPreset>(pass, machine, character, world);
        Step<ItemUsingProcessor>(pass, machine, character, world);
        Step<ItemVisualInactiveProcessor>(pass, machine, character, world);
        Always<GravityProcessor>(pass, character, world);
        Step<KnockoutProcessor>(pass, machine, character, world);
        Step<HitReactionProcessor, HitReactionPreset>(pass, machine, character, world);
        Step<DisableDynamicMovementProcessor>(pass, machine, character, world);
        Step<PlayCustomizationProcessor>(pass, machine, character, world);
        Step<PullUpProcessor, PullUpPreset>(pass, machine, character, world);
        Step<RagdollProcessor>(pass, machine, character, world);
        Step<SlidingProcessor, SlidingPreset>(pass, machine, character, world);
        Step<SplineMovementDataPrepareProcessor, SplineMovementPreset>(pass, machine, character, world);
        Step<TargetingProcessor, TargetingPreset>(pass, machine, character, world);
        Step<TargetSelectionOverrideProcessor, TargetSelectionOverridePresetData>(pass, machine, character, world);
        Always<TestPersistentProcessor>(pass, character, world);
        Step<WallHitProcessor, WallHitPresetData>(pass, machine, character, world);
        Step<NoClipProcessor, NoClipPreset>(pass, machine, character, world);
        Always<ExternalDataHandleProcessor>(pass, character, world);
        Step<WarpProcessor, WarpToPointPreset>(pass, machine, character, world);
        Step<PlayFXInStateProcessor, LocoSMVisualEffectsPreset>(pass, machine, character, world);
    }

    static void Always<T>(Pass pass, CharacterAspect character, in WorldContext world)
        where T : ILocoPersistentProcessor
    {
        if (pass == Pass.Update)
            T.Update(character, world);
    }

    static void Step<T>(
        Pass pass,
        in LocoStateMachineComponent machine,
        CharacterAspect character,
        in WorldContext world
    )
        where T : ILocoProcessor
    {
        var status = GetProcessorStatus(machine, T.Mask);
        if (pass == Pass.Update)
        {
            if (status is ProcessorStatus.Start or ProcessorStatus.Update)
                T.Update(character, world);
            return;
        }
        if (status is ProcessorStatus.Finish or ProcessorStatus.Restart)
            T.OnFinish(character, world);
        if (status is ProcessorStatus.Start or ProcessorStatus.Restart)
            T.OnStart(character, world);
    }

    static void Step<T, TPreset>(
        Pass pass,
        in LocoStateMachineComponent machine,
        CharacterAspect character,
        in WorldContext world
    )
        where T : ILocoProcessor<TPreset>
        where TPreset : struct
    {
        var status = GetProcessorStatus(machine, T.Mask);
        if (status == ProcessorStatus.None)
            return;
        if (pass == Pass.StartAndFinish && status is (ProcessorStatus.Finish or ProcessorStatus.Restart))
            T.OnFinish(character, world);
        var starts = pass == Pass.StartAndFinish && status is (ProcessorStatus.Start or ProcessorStatus.Restart);
        var updates = pass == Pass.Update && status is (ProcessorStatus.Start or ProcessorStatus.Update);
        if (!starts && !updates)
            return;

        ref readonly var preset = ref machine.Preset<TPreset>(T.Mask);
        if (Unsafe.IsNullRef(in preset))
            ReportMissing<T>(machine.CurrentState, T.Mask, world);
        else if (starts)
            T.OnStart(character, world, preset);
        else
            T.Update(character, world, preset);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    static void ReportMissing<T>(int state, LocoFeatureMask feature, in WorldContext world) =>
        world.LogError($"Preset for {typeof(T).Name} not found. CurrentState = {state}  Feature = {(long)feature}");
}
