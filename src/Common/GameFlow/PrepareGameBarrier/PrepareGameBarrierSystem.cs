/*
 * Runs each barrier through a small state machine in PrepareGameBarrierState, whose ticks are
 * derived once from the match's StartTime. TryInitialize leaves NotInitialized by computing those
 * ticks, OnUpdate then compares them with the current tick, and MovePillars places the pillars by
 * the share of time that has passed. Changes to entities are collected in a command buffer and
 * played back after the loop. LateBarrierSystem runs on clients alone and goes by the absence of a
 * barrier entity, not by its state.
 */
namespace Pexa.Common.GameFlow.PrepareGameBarrier;

/// <summary>Opens the barrier at the start of a round: first the wall dissolves, then the pillars move away.</summary>
[InGroup<PredictedFixedStepGroup>]
public sealed class PrepareGameBarrierSystem : SystemBase
{
    Query _barriers = null!,
        _pillars = null!;

    protected override void OnCreate()
    {
        Require<PrepareGameBarrierData>();
        Require<GameFlowData>();
        Require<PrepareGameBarrierState>();
        Require<WorldContext>();
        _barriers = Query().All<PrepareGameBarrierData, PrepareGameBarrierState>().All<LocalTransform, Simulate>();
        _pillars = Query().All<BarrierPillars, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        var data = World.Singleton<PrepareGameBarrierData>();
        ref readonly var context = ref World.Singleton<WorldContext>();
        var now = context.CurrentTick;
        var tickRate = context.SimulationTickRate;
        using var commands = World.NewCommands();
        foreach (var row in _barriers)
        {
            ref var barrier = ref row.Get<PrepareGameBarrierState>();
            // A barrier that can't be scheduled yet is skipped and tried again in the next update.
            // Once TryInitialize succeeds, the same update goes on to the switch with the new
            // state.
            if (
                barrier.CurrentState == PrepareGameBarrierState.State.NotInitialized
                && !TryInitialize(ref barrier, data, World.Singleton<GameFlowData>(), tickRate)
            )
                continue;
            switch (barrier.CurrentState)
            {
                // Strictly newer: at EndTick itself the wall still counts as dissolving and no
                // case matches. The state changes along with the request, so later updates don't
                // ask for the effect again.
                case PrepareGameBarrierState.State.Dissolving when now.IsNewerThan(barrier.EndTick):
                    commands.Create(
                        new ImpactEffectCreateRequest
                        {
                            Start = now,
                            EffectPresetId = data.TurnOffEffect.PresetId,
                            Position = row.Get<LocalTransform>().Position,
                        }
                    );
                    barrier.CurrentState = PrepareGameBarrierState.State.HidingPillars;
                    break;
                case PrepareGameBarrierState.State.HidingPillars:
                    MovePillars(ref barrier, now, TimeExtensions.TicksByRate(data.TimeToHidePillars, tickRate));
                    break;
                case PrepareGameBarrierState.State.Done when World.HasAuthority:
                    commands.Destroy(row.Entity);
                    break;

                case PrepareGameBarrierState.State.Done:
                    // The entity itself is removed by the server.
                    commands.SetActive(row.Entity, false);
                    break;
            }
        }
        commands.Playback();
    }

    /// <summary>Schedules the opening as soon as the end of the countdown is known.</summary>
    public static bool TryInitialize(
        ref PrepareGameBarrierState barrier,
        in PrepareGameBarrierData data,
        in GameFlowData flow,
        int tickRate
    )
    {
        // GameFlowSystem also uses StartTime in Prepare, as the limit for waiting, so the state
        // has to be checked too. Right after the change to Ready the time is still invalid, and
        // the barrier has to wait.
        if (flow.CurrentState is not (GameFlowState.Ready or GameFlowState.Play) || !flow.StartTime.IsValid)
            return false;
        // Each tick builds on the one before. With 0, 120 and 60 ticks for the three times, a
        // StartTime of 1000 gives 1000, 1120 and 1180.
        barrier.TickToStartDesolve = flow.StartTime.Add(TimeExtensions.TicksByRate(data.TurnOffTime, tickRate));
        barrier.EndTick = barrier.TickToStartDesolve.Add(TimeExtensions.TicksByRate(data.TimeToDissolve, tickRate));
        barrier.TickToHidePillars = barrier.EndTick.Add(TimeExtensions.TicksByRate(data.TimeToHidePillars, tickRate));
        barrier.CurrentState = PrepareGameBarrierState.State.Dissolving;
        return true;
    }

    void MovePillars(ref PrepareGameBarrierState barrier, NetworkTick now, int hidingTicks)
    {
        var hidden = barrier.TickToHidePillars.Add(hidingTicks);
        // The share runs from 0 at EndTick to 1 at hidden. Positions are computed from it afresh,
        // so a skipped or repeated tick leaves no error behind.
        var duration = (float)hidden.Index - barrier.EndTick.Index;
        // If the movement takes no time, it is done at once.
        var share = duration > 0 ? ((float)now.Index - barrier.EndTick.Index) / duration : 1;
        foreach (var row in _pillars)
        {
            ref readonly var pillar = ref row.Get<BarrierPillars>();
            row.Get<LocalTransform>().Position =
                pillar.StartPosition + share * (pillar.EndPosition - pillar.StartPosition);
        }
        if (now.IsNewerThan(hidden))
            barrier.CurrentState = PrepareGameBarrierState.State.Done;
    }
}

/// <summary>Hides the pillars for a client that joins when the barrier has already gone.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<AfterRollbackGroup>]
public sealed class LateBarrierSystem : SystemBase
{
    Query _barriers = null!,
        _pillars = null!;

    protected override void OnCreate()
    {
        // A finished barrier is at first only disabled on the client. It must still count here, so
        // that this system acts only when the entity is gone.
        _barriers = Query().All<PrepareGameBarrierData>().IncludeDisabled();
        Require(_pillars = Query().All<BarrierPillars, LocalTransform>(), "a pillar");
    }

    protected override void OnUpdate()
    {
        if (!_barriers.IsEmpty)
            return;
        foreach (var row in _pillars)
            row.Get<LocalTransform>().Position = row.Get<BarrierPillars>().EndPosition;
    }
}
