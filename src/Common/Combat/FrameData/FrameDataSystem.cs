namespace Pexa.Common.Combat.FrameData;

/// <summary>Starts, plays, chains and ends the attacks of all characters.</summary>
[InGroup<PredictedFixedStepGroup>]
[Before<AfterFrameDataSystemEcb>]
public sealed class FrameDataSystem : SystemBase
{
    readonly List<DistanceHit> _hits = new(32);
    Query _characters = null!,
        _targets = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<TargetSelectionPresetSingleton>();
        Require<KillScoreSettings>();
        Require<HitStopPresetStorageSingleton>();
        Require<ShakePresetStorageSingleton>();
        Require<AttackClips>();
        Require<TrickSeriesTableSingletonStorage>();
        Require<CustomClashesTableSingletonStorage>();
        Require<ItemCommonDataTable>();
        Require<SkinImpactEffectsStorage>();
        _characters = FrameDataAspect.Query(World);
        _targets = World.Query<LocalTransform, CombatTarget>();
    }

    protected override void OnUpdate()
    {
        var context = new IntervalsExecutor.Context
        {
            World = World,
            WorldContext = World.Singleton<WorldContext>(),
            Ecb = World.Commands<AfterFrameDataSystemEcb>(),
            Hits = _hits,
            Singletons = Singletons.Of(World),
        };
        var isCoop = World.HasSingleton<CoopSettings>();
        ref readonly var clips = ref World.Singleton<AttackClips>();
        using var candidates = _targets.Copy();
        foreach (var row in _characters)
        {
            var character = new FrameDataAspect(row);
            CharacterHitBufferHandler.Execute(World, character);
            TargetSelectionHandler.Execute(candidates.Span, character, context, isCoop);
            Step(context, character, clips.Clips);
            CharacterHitStopUpdateHandler.Execute(
                character,
                context.WorldContext,
                context.Singletons.HitStopPresetStorageSingleton
            );
            ItemConsumableDecreaseTempHandler.Execute(
                character.ActiveItem,
                ref character.ItemConsumable,
                context.Singletons.ItemTable,
                context.WorldContext.SimulationTickRate
            );
        }
    }

    static void Step(in IntervalsExecutor.Context context, in FrameDataAspect character, AttackClipsBlob clips)
    {
        ref var state = ref character.FrameDataState;
        if (!state.ShouldProcess)
        {
            if (state.FrameDataEnabled)
                Finish(context, character);
            return;
        }
        if (!state.FrameDataEnabled)
        {
            state.FrameDataEnabled = true;
            state.SeriesCounter = 0;

            // A tap that the last attack didn't use must not continue this one.
            state.SetFlag(
                FrameDataFlags.TransitionIntervalEndWithInput | FrameDataFlags.HasInputOnTransitionInterval,
                false
            );
            character.CharacterHitStopComponent = new CharacterHitStopComponent();
            BeginComboStep(context, character, clips);
        }
        Play(context, character, clips);
    }

    /// <summary>Starts a step of a combo. The clips of successive steps alternate between the animator's two attack
    /// slots, so that one can blend into the next.</summary>
    static void BeginComboStep(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        AttackClipsBlob clips
    )
    {
        ref var state = ref character.FrameDataState;
        var item = character.ActiveItem.Type;
        var tricks = context.Singletons.TrickSeries;
        var clip = clips.Clips[
            tricks.GetAnimationIndex(new TrickSeriesPairKey(state.CurrentTrick, item), state.SeriesCounter)
        ];
        state.IsFirstAttackSlot = !state.IsFirstAttackSlot;
        if (state.IsFirstAttackSlot)
            character.OverrideAnimatorState.AttackSlot1 = clip;
        else
            character.OverrideAnimatorState.AttackSlot2 = clip;

        state.BlendType = tricks.GetFrameDataBlob(state, item).EnterBlendLength;
        state.FrameDataBeginTime = context.Tick;
        state.ItemWithFrameDataBegin = item;
        state.SetFlag(
            FrameDataFlags.FrameDataComplete | FrameDataFlags.HasTarget | FrameDataFlags.ItemConsumablesAlreadyExpired,
            false
        );
        state.CharacterPositionOnDashBegin = state.LastTargetPosition = default;
        character.FrameDataAffectedTargets.Clear();
    }

    static void Play(in IntervalsExecutor.Context context, in FrameDataAspect character, AttackClipsBlob clips)
    {
        ref var state = ref character.FrameDataState;
        if (character.SelectedTarget.HasTarget)
        {
            state.LastTargetPosition = character.SelectedTarget.Position;
            state.HasTarget = true;
        }
        if (context.Tick.Index < state.FrameDataBeginTime.Index)
            return;

        ref readonly var hitStop = ref character.CharacterHitStopComponent;
        if (hitStop.TimeToPlayHitStop(context.Tick))
        {
            if (hitStop.NullifySpeedForDuration)
            {
                character.ExternalMovementData.DisableMovement = true;
                character.KinematicAndDynamicData.KinematicVelocity = default;
            }

            // No interval runs now, but a tap still counts for the one in which the timeline stands, or for the next.
            if (character.CurrentInput.Pressed(Buttons.Tap))
                state.HasInputOnTransitionInterval = true;

            // The start is shifted by the length of the hit stop, so that the timeline goes on where it stopped.
            if (hitStop.EndTick == context.Tick)
                state.FrameDataBeginTime = state.FrameDataBeginTime.Add(
                    hitStop.EndTick.TicksSince(hitStop.BeginTick) - hitStop.StartOffset
                );
            return;
        }

        // The attack keeps its series even if the character takes or loses an item in the middle of it.
        var series = context.Singletons.TrickSeries.GetAttackPreset(state.CurrentTrick, state.ItemWithFrameDataBegin);
        var blob = series[(ushort)state.SeriesCounter % series.Length];
        IntervalsExecutor.ProcessIntervals(context, character, blob);

        if (
            state.TransitionIntervalEndWithInput
            && state.SeriesCounter + 1 < series.Length
            && !hitStop.HasHitStop(context.Tick)
            && character.ActiveItem.Type == state.ItemWithFrameDataBegin
            && !character.ActiveItem.DisappearTime.IsValid
        )
        {
            state.SeriesCounter++;
            BeginComboStep(context, character, clips);
            state.TransitionIntervalEndWithInput = false;
        }
        else if (
            !state.FrameDataComplete
            && character.TicksSinceBegin(context.Tick) >= new ClipTicks(blob, context.WorldContext.DT).Length
        )
        {
            state.FrameDataComplete = true;
            state.BlendType = blob.ExitBlendLength;
        }

        // A tap during the last blow of a series begins the next one.
        if (state.FrameDataComplete && state.TransitionIntervalEndWithInput)
            character.GeneralInputComponentData.BufferedAttackStartTick = context.Tick;
    }

    static void Finish(in IntervalsExecutor.Context context, in FrameDataAspect character)
    {
        ref var state = ref character.FrameDataState;
        character.KinematicAndDynamicData.KinematicVelocity = default;
        IntervalsExecutor.DeinitializeIntervals(
            context,
            character,
            context.Singletons.TrickSeries.GetFrameDataBlob(state, state.ItemWithFrameDataBegin)
        );
        state.SetFlag(FrameDataFlags.FrameDataEnabled | FrameDataFlags.FrameDataComplete, false);

        // A tap shortly before a landing, which ends the attack, counts on the ground. So does one whose blow is cut off as it
        // begins, because the player runs on from the last one.
        var hasJustBegun = state.SeriesCounter > 0 && character.TicksSinceBegin(context.Tick) < 5;
        if ((state.HasInputOnTransitionInterval || hasJustBegun) && character.Body.IsGrounded)
            character.GeneralInputComponentData.BufferedAttackStartTick = context.Tick;
    }
}
