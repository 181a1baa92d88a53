/*
 * Turns the state of the start barrier into a dissolve value for the walls and a parameter for the
 * sound. While it dissolves, Dissolve computes the value from the ticks passed; in later states
 * the value stays 1 and the sound component is removed.
 */
using Engine.Audio;
using Pexa.Common.Base;
using Pexa.Common.GameFlow.PrepareGameBarrier;

namespace Pexa.Client.GameFlow;

/// <summary>Dissolves the start barrier as its state says, and plays its sound meanwhile.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class BarrierWallsUpdateSystem : SystemBase
{
    const string Sound = "match/barrier";

    protected override void OnCreate()
    {
        Require<PrepareGameBarrierState>();
        Require<WorldContext>();
    }

    protected override void OnUpdate()
    {
        // A copy, because the loop adds and removes components of the barriers.
        using var barriers = Query<PrepareGameBarrierState>().Copy();
        foreach (var barrier in barriers)
        {
            var state = World.Get<PrepareGameBarrierState>(barrier);
            if (state.CurrentState == PrepareGameBarrierState.State.Dissolving)
                Dissolve(barrier, state);
            else if (state.CurrentState != PrepareGameBarrierState.State.NotInitialized)
            {
                SetDissolveValue(1);
                World.Remove<ReleaseObjectComponent>(barrier);
            }
        }
    }

    void Dissolve(Entity barrier, in PrepareGameBarrierState state)
    {
        var passed = World.Singleton<WorldContext>().CurrentTick.TicksSince(state.TickToStartDesolve);
        // From tick 100 to 160, tick 130 gives 30 / 60 = 0.5. Max avoids a division by zero if
        // both ticks are equal.
        var value = (float)passed / Math.Max(1, state.EndTick.TicksSince(state.TickToStartDesolve));
        SetDissolveValue(value);
        // The first update starts the sound, later ones pass the value on.
        if (!World.TryGet(barrier, out ReleaseObjectComponent sound))
            World.AddEmitter(barrier, Sound);
        else
            sound.SceneObjectRef?.Get<SoundEmitter>()?.SetParameter("dissolve", value);
    }

    void SetDissolveValue(float value)
    {
        foreach (var row in Query<BarrierDissolveLerpValue>())
            row.Get<BarrierDissolveLerpValue>().Value = value;
    }
}
