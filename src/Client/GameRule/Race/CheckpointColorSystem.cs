using Pexa.Common.GameRule.Race;
using Pexa.Utils.Extensions;

namespace Pexa.Client.GameRule.Race;

/// <summary>Lights the checkpoints that the local hero has passed in this lap, and plays an effect once for
/// each.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class CheckpointColorSystem : SystemBase
{
    Query _racers = null!;

    protected override void OnCreate()
    {
        Require<RaceCheckpointParent>();
        Require<WorldContext>();
        _racers = World.Query<RaceCheckpointReachComponent, LocalTransform, OwnedLocally>();
    }

    protected override void OnUpdate()
    {
        var context = World.Singleton<WorldContext>();
        var track = World.Singleton<RaceCheckpointParent>();
        var now = context.CurrentTick;
        var ticks = TimeExtensions.TicksByRate(track.TimeToChangeColor, context.SimulationTickRate);
        var racer = _racers.First;
        if (
            World.TryGet(racer, out RaceCheckpointReachComponent reach)
            && reach.IsReached
            && reach.LastPlayedEffectIndex < reach.Checkpoint
        )
            PlayEffect(racer, track, now, ticks);

        var indices = track.Data.EntityToIndex;
        var passedInLap = reach.Checkpoint % Math.Max(1, indices.Count);
        foreach (var row in World.Query<RaceCheckpoint, CheckpointColorChangeColorData, LinkedEntity>())
        {
            ref var gate = ref row.Get<RaceCheckpoint>();
            ref var change = ref row.Get<CheckpointColorChangeColorData>();
            var isReached = indices.GetValueOrDefault(gate.Name) < passedInLap;
            if (gate.IsReached != isReached)
                change = new CheckpointColorChangeColorData
                {
                    StartTick = now,
                    EndTimeTick = now.Add(ticks),
                    ForwardPainting = isReached,
                };
            gate.IsReached = isReached;
            if (change.EndTimeTick.IsValid)
                Paint(row.Buffer<LinkedEntity>(), ref change, now);
        }
    }

    void PlayEffect(Entity racer, in RaceCheckpointParent track, NetworkTick now, int ticks)
    {
        ref var reach = ref World.Get<RaceCheckpointReachComponent>(racer);
        reach.LastPlayedEffectIndex = reach.Checkpoint;
        var effect =
            reach.Checkpoint == track.CheckpointCount ? track.OnFinishImpactEffect : track.OnCheckpointPassImpactEffect;
        var transform = World.Get<LocalTransform>(racer);
        World.Create(
            effect.At(transform) with
            {
                Rotation = transform.Rotation,
                Target = racer,
                AssociatedWithEntity = racer,
                Start = now,
                Duration = (uint)ticks,
            }
        );
    }

    void Paint(DynamicBuffer<LinkedEntity> lamps, ref CheckpointColorChangeColorData change, NetworkTick now)
    {
        var span = change.EndTimeTick.TicksSince(change.StartTick);
        var share = span > 0 ? Math.Clamp((float)now.TicksSince(change.StartTick) / span, 0, 1) : 1;
        foreach (var lamp in lamps)
            if (World.Has<CheckpointColorLerpValue>(lamp.Value))
                World.Get<CheckpointColorLerpValue>(lamp.Value).Value = change.ForwardPainting ? share : 1 - share;
        if (share >= 1)
            change.EndTimeTick = default;
    }
}
