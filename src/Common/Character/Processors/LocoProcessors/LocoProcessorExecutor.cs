/*
 * Walks one fixed list of processors twice per tick, using the same copy of the state machine both
 * times. GetProcessorStatus derives from that copy what each feature does in this tick, and the
 * RunIfEnabled methods turn the answer into OnFinish, OnStart or Update, fetching the state's
 * preset where the processor takes one. Persistent processors go through RunAlways and ignore the
 * state. Processors pass data to each other only through the character's components, so their
 * place in the list decides who sees whose writes.
 */
using System.Runtime.CompilerServices;

namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Runs the processors that the character's state enables: first those that start or finish in this tick, then
/// the updates. Within each pass they run in the order of <see cref="Run"/>.</summary>
public static class LocoProcessorExecutor
{
    public enum ProcessorStatus
    {
        None,
        /// <summary>
        /// Gets OnStart in the first pass and Update in the second, both in the same tick.
        /// </summary>
        Start,
        Update,
        Finish,
        /// <summary>
        /// Gets OnFinish and then OnStart in the first pass, but no Update until the next tick.
        /// </summary>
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
        // With all starts done before any update, an OnStart can hand data to an update wherever
        // the two stand in the list: the throw that HitReactionProcessor adds in OnStart is
        // applied by ExternalDataHandleProcessor in the second pass.
        Run(Pass.StartAndFinish, machine, character, world);
        Run(Pass.Update, machine, character, world);
        // Written to the character's component and not to the copy, so that the request doesn't
        // carry over into the next tick.
        character.StateMachine.TransitionToTheSameState = false;
    }

    /// <summary>Says whether a feature starts, goes on or ends in this tick. When the state changes to another that
    /// also has the feature, the feature restarts.</summary>
    public static ProcessorStatus GetProcessorStatus(in LocoStateMachineComponent machine, LocoFeatureMask feature)
    {
        // Say the state changes from one with Jump and Heat to one with Heat and GetUp: Jump
        // finishes, Heat restarts and GetUp starts. A tick later, with no further change, Jump
        // gives None and the other two give Update.
        if (!machine.IsEnabled(feature))
            return machine.IsFinish(feature) ? ProcessorStatus.Finish : ProcessorStatus.None;
        if (machine.IsRestart(feature))
            return ProcessorStatus.Restart;
        // Restarts are already handled, so a changed state here means that the feature is newly
        // enabled.
        return machine.StateOnPreviousTick != machine.CurrentState ? ProcessorStatus.Start : ProcessorStatus.Update;
    }

    /// <summary>
    /// Both passes use this order. When moving a line, check the Before and After attributes of the
    /// processors and which components they share.
    /// </summary>
    static void Run(Pass pass, in LocoStateMachineComponent machine, CharacterAspect character, in WorldContext world)
    {
        RunIfEnabled<GeneralInputProcessor, GeneralInputPreset>(pass, machine, character, world);
        RunIfEnabled<AnimationRootMotionProcessor, RootMotionPreset>(pass, machine, character, world);
        RunIfEnabled<BodyRotationProcessor, FollowingAnimatorPreset>(pass, machine, character, world);
        RunIfEnabled<CameraTargetRecenter, CameraTargetRecenterPreset>(pass, machine, character, world);
        RunAlways<CapsuleSizeProcessor>(pass, character, world);
        RunIfEnabled<ConstantAccelerationProcessor, ConstantAccelerationPreset>(pass, machine, character, world);
        RunAlways<DisableCollisionsProcessor>(pass, character, world);
        RunIfEnabled<WallRunProcessor, ProceduralWallRunPreset>(pass, machine, character, world);
        RunIfEnabled<DisableEnemiesTargetSelection>(pass, machine, character, world);
        RunIfEnabled<DisablePickupInteractionProcessor>(pass, machine, character, world);
        RunIfEnabled<JumpProcessor, JumpPreset>(pass, machine, character, world);
        RunIfEnabled<FrameDataPresetLinkProcessor, int>(pass, machine, character, world);
        RunIfEnabled<LocomotionProcessor, LocomotionPreset>(pass, machine, character, world);
        RunIfEnabled<GetUpProcessor, GetUpPreset>(pass, machine, character, world);
        RunIfEnabled<WallJumpProcessor, WallJumpPreset>(pass, machine, character, world);
        RunIfEnabled<HeatProcessor, HeatPreset>(pass, machine, character, world);
        RunIfEnabled<HitInvincibilityProcessor, HitInvincibilityPreset>(pass, machine, character, world);
        RunAlways<IntercharacterProcessor>(pass, character, world);
        RunIfEnabled<AirControlProcessor, AirControlPreset>(pass, machine, character, world);
        RunIfEnabled<ItemUsingProcessor>(pass, machine, character, world);
        RunIfEnabled<ItemVisualInactiveProcessor>(pass, machine, character, world);
        RunAlways<GravityProcessor>(pass, character, world);
        RunIfEnabled<KnockoutProcessor>(pass, machine, character, world);
        RunIfEnabled<HitReactionProcessor, HitReactionPreset>(pass, machine, character, world);
        RunIfEnabled<DisableDynamicMovementProcessor>(pass, machine, character, world);
        RunIfEnabled<PlayCustomizationProcessor>(pass, machine, character, world);
        RunIfEnabled<PullUpProcessor, PullUpPreset>(pass, machine, character, world);
        RunIfEnabled<RagdollProcessor>(pass, machine, character, world);
        RunIfEnabled<SlidingProcessor, SlidingPreset>(pass, machine, character, world);
        RunIfEnabled<SplineMovementDataPrepareProcessor, SplineMovementPreset>(pass, machine, character, world);
        RunIfEnabled<TargetingProcessor, TargetingPreset>(pass, machine, character, world);
        RunIfEnabled<TargetSelectionOverrideProcessor, TargetSelectionOverridePresetData>(
            pass,
            machine,
            character,
            world
        );
        RunAlways<TestPersistentProcessor>(pass, character, world);
        RunIfEnabled<WallHitProcessor, WallHitPresetData>(pass, machine, character, world);
        RunIfEnabled<NoClipProcessor, NoClipPreset>(pass, machine, character, world);
        // Must come after HitReactionProcessor, whose update sets DisableMovement during a hit
        // stop. Placed before it, this would zero the dynamic velocity only a tick later.
        RunAlways<ExternalDataHandleProcessor>(pass, character, world);
        RunIfEnabled<WarpProcessor, WarpToPointPreset>(pass, machine, character, world);
        RunIfEnabled<PlayFXInStateProcessor, LocoSMVisualEffectsPreset>(pass, machine, character, world);
    }

    static void RunAlways<T>(Pass pass, CharacterAspect character, in WorldContext world)
        where T : ILocoPersistentProcessor
    {
        // Without this check the update would run in both passes, and gravity, for example, would
        // be added twice per tick.
        if (pass == Pass.Update)
            T.Update(character, world);
    }

    static void RunIfEnabled<T>(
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
        // Finishing comes first, so that on a restart the cleanup can't wipe what OnStart sets up.
        if (status is ProcessorStatus.Finish or ProcessorStatus.Restart)
            T.OnFinish(character, world);
        if (status is ProcessorStatus.Start or ProcessorStatus.Restart)
            T.OnStart(character, world);
    }

    static void RunIfEnabled<T, TPreset>(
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
        // OnFinish takes no preset and runs before the lookup, because the state that is now
        // current may not have the feature any more.
        if (pass == Pass.StartAndFinish && status is (ProcessorStatus.Finish or ProcessorStatus.Restart))
            T.OnFinish(character, world);
        var starts = pass == Pass.StartAndFinish && status is (ProcessorStatus.Start or ProcessorStatus.Restart);
        var updates = pass == Pass.Update && status is (ProcessorStatus.Start or ProcessorStatus.Update);
        if (!starts && !updates)
            return;

        // A missing preset comes back as a null reference, which must be tested before anything
        // reads it. The processor is then skipped with an error, logged twice in a tick in which
        // the feature starts, once per pass.
        ref readonly var preset = ref machine.Preset<TPreset>(T.Mask);
        if (Unsafe.IsNullRef(in preset))
            ReportMissing<T>(machine.CurrentState, T.Mask, world);
        else if (starts)
            T.OnStart(character, world, preset);
        else
            T.Update(character, world, preset);
    }

    /// <summary>
    /// Not inlined, which keeps the building of the message out of the RunIfEnabled code that runs
    /// for each feature in both passes.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static void ReportMissing<T>(int state, LocoFeatureMask feature, in WorldContext world) =>
        world.LogError($"Preset for {typeof(T).Name} not found. CurrentState = {state}  Feature = {(long)feature}");
}
