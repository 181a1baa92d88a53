/*
 * Goes through the trigger events of the tick while the game is in play and lets a racer advance
 * when it touches the gate that is due. The racer's Checkpoint counts on over the laps, and its
 * remainder by the number of gates tells the next one. Progress, score and time are written
 * through a command buffer.
 */
using Pexa.Utils;

namespace Pexa.Common.Gameplay;

/// <summary>Counts the checkpoints that characters pass. Only the next checkpoint in order counts, and at most one in a
/// tick.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<PhysicsGroup>]
[Before<AfterFrameDataSystemEcb>]
public sealed class RaceCheckpointSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<RaceCheckpoint>();
        Require<Identity>();
        Require<RaceCheckpointParent>();
        Require<RaceStorageComponent>();
        Require<GameRuleComponent>();
        Require<PhysicsWorld>();
        Require<GameFlowData>();
        Require<RaceCheckpointReachComponent>();
        Require<NetworkTime>();
    }

    protected override void OnUpdate()
    {
        if (World.Singleton<GameFlowData>().CurrentState != GameFlowState.Play)
            return;
        var events = World.Singleton<PhysicsWorld>().TriggerEvents;
        if (events.IsEmpty)
            return;
        var order = World.Singleton<RaceCheckpointParent>().Data.EntityToIndex;
        var now = World.Singleton<NetworkTime>().ServerTick;
        var commands = World.Commands<AfterFrameDataSystemEcb>();
        var last = default(TriggerEvent);
        foreach (ref readonly var touch in events)
        {
            var gate = touch.EntityA;
            var racer = touch.EntityB;
            // If a body has several parts, each raises an event; those of the same two bodies follow each other.
            if (gate == last.EntityA && racer == last.EntityB)
                continue;
            last = touch;
            // Either body of an event can be the gate. The call takes both by reference, and from
            // here on gate is the checkpoint and racer the one who reached it.
            if (
                !TriggerEventUtility.FindEntities<RaceCheckpoint, RaceCheckpointReachComponent>(
                    World,
                    ref gate,
                    ref racer
                )
            )
                continue;
            var checkpoint = World.Get<RaceCheckpoint>(gate);
            var reached = World.Get<RaceCheckpointReachComponent>(racer);
            // With 5 gates and 7 passed, 7 % 5 = 2, so only the gate with index 2 counts. An empty
            // map fails the lookup first, so there is no division by zero.
            if (!order.TryGetValue(checkpoint.Name, out var index) || index != reached.Checkpoint % order.Count)
                continue;
            // Deferred, so further events of this tick still read the old number. That is why a
            // racer can't advance by two gates in one tick.
            commands.Set(racer, reached with { IsReached = true, Checkpoint = reached.Checkpoint + 1 });
            if (!World.TryGet(racer, out PlayerLink link))
                continue;
            // Only the side with authority asks for the score, while the time of the last
            // checkpoint is also set elsewhere.
            if (World.HasAuthority)
                commands.Create(new AddScoreRequest { Player = link.PlayerEntity, Score = checkpoint.Score });
            commands.Add(link.PlayerEntity, new LastCheckpointTime { ReachTime = now });
        }
    }
}
