/*
 * Works through the CharacterSpawner requests in each update and destroys those that are finished;
 * the others stay for a later tick. TryComplete drops a request without a valid character or
 * player, eliminates a player without lives, waits for the spawn time, and then chooses a point,
 * moves the character there and clears its dead state. Moves and resets are written to the world
 * at once, while destroyed requests go through a command buffer that is played back after the
 * loop.
 */
using System.Runtime.InteropServices;
using Engine.Character;
using Engine.Rendering;

namespace Pexa.Common.Spawn.Systems;

/// <summary>Brings dead characters back after their delay. Players who have no life left are eliminated.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedFixedStepGroup>]
[After<ResurrectionSystem>]
public sealed class RespawnPointsSystem : SystemBase
{
    /// <summary>
    /// Scratch list that SelectPoint refills for each request, kept to avoid a new allocation every
    /// time.
    /// </summary>
    readonly List<Vector3> _others = [];
    XorShift _random = XorShift.At(0xD12310CD);

    protected override void OnCreate()
    {
        Require<GameFlowData>();
        Require<RespawnSettings>();
        Require<NetworkTime>();
        Require<RespawnSystemPreset>();
        Require<CharacterSpawner>();
    }

    /// <summary>Draws a green line in the direction of each point of the current set.</summary>
    public static void DebugDraw(DebugLines lines, in RespawnSystemPreset preset, float duration = 10)
    {
        foreach (var point in preset.SpawnPointSet.RespawnPoints)
        {
            var from = point.Position + new Vector3(0, 0.3f, 0);
            lines.DebugLine(from, from + point.Rotation.Forward(), new Color(0, 1, 0), duration);
        }
    }

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in Query<CharacterSpawner>())
            if (TryComplete(row.Get<CharacterSpawner>(), commands))
                commands.Destroy(row.Entity);
        commands.Playback();
    }

    /// <summary>
    /// Returns true if the request is finished, whether the character came back or not, and false
    /// if it must be tried again in a later tick.
    /// </summary>
    bool TryComplete(in CharacterSpawner request, CommandBuffer commands)
    {
        var character = request.Character;
        // The character or its player may have gone during the delay, and then nobody is left to
        // bring back.
        if (
            !World.Has<CharacterTag>(character)
            || !World.TryGet(character, out PlayerLink link)
            || !World.Exists(link.PlayerEntity)
        )
            return true;
        ref readonly var flow = ref World.Singleton<GameFlowData>();
        // Checked before the spawn time, so that a player without lives is eliminated at once and
        // not after the delay. Outside of play, nobody is eliminated here.
        if (flow.CurrentState == GameFlowState.Play && !request.IsForced && HasNoLifeLeft(character))
        {
            World.Get<DroppedTag>(link.PlayerEntity).SetDropped(true, flow.Round);
            return true;
        }
        // With a spawn time of tick 130, the difference is 30 at tick 100, so the request waits;
        // at tick 130 it is 0 and the request goes on.
        if (request.SpawnTime.TicksSince(World.Singleton<NetworkTime>().ServerTick) > 0)
            return false;
        var point = SelectPoint(request);
        MoveCharacterToSpawnPoint(character, point);
        CreateCharacterForPlayersWithoutThemSystem.SendPosition(World, commands, link.PlayerEntity, point);
        ResetCharacterDeadState(character);
        return true;
    }

    bool HasNoLifeLeft(Entity character)
    {
        var settings = World.Singleton<RespawnSettings>();
        return settings.RespawnMode switch
        {
            RespawnMode.Disabled => true,
            RespawnMode.Limited => World.Get<IsDead>(character).DeathCounter > settings.PlayerMaxRespawnValue,
            RespawnMode.Unlimited => false,
            _ => throw new ArgumentOutOfRangeException(nameof(settings.RespawnMode), settings.RespawnMode, null),
        };
    }

    SpawnPoint SelectPoint(in CharacterSpawner request)
    {
        if (request is { IsForced: true, Strategy: SpawnPointStrategy.SpecificPoint })
            return request.SpawnPoint;

        // Read for each request, since somebody may have come back earlier in this tick.
        _others.Clear();
        // The character's own body is left out, since it could block the points near the place of
        // death. Teams are not told apart: every other character found counts as an enemy in the
        // scoring.
        foreach (var row in World.Query<CharacterTag, LocalTransform>())
            if (row.Entity != request.Character)
                _others.Add(row.Get<LocalTransform>().Position);
        // The span looks straight into the list, so the list must not change until the point is
        // chosen.
        var others = CollectionsMarshal.AsSpan(_others);
        ref readonly var preset = ref World.Get<RespawnSystemPreset>(Query<RespawnSystemPreset>().First);
        if (request.Strategy != SpawnPointStrategy.Race || !World.TrySingleton(out RaceCheckpointParent track))
            return SpawnPointSelector.SelectSpawnPoint(request, preset, others);
        World.TryGet(request.Character, out RaceCheckpointReachComponent reached);
        // The selector turns the total into a set index: with 5 checkpoints passed and 3 per lap,
        // (5 - 1) % 3 gives set 1.
        return SpawnPointSelector.RaceSpawnPoint(
            request,
            preset,
            reached.Checkpoint,
            track.Data.EntityToIndex.Count,
            others
        );
    }

    void MoveCharacterToSpawnPoint(Entity character, in SpawnPoint point)
    {
        // A small random offset keeps characters who come back at the same point from standing inside each other.
        var a = _random.NextFloat();
        var b = _random.NextFloat();
        var c = _random.NextFloat();
        // If NextFloat gives 0 to 1, the scale runs from 0.001 to 0.1, so neither axis moves by
        // more than 0.1. The height stays that of the point.
        var offset = new Vector3(2 * a - 1, 0, 2 * b - 1) * (0.001f + 0.099f * c);
        ref var transform = ref World.Get<LocalTransform>(character);
        transform.Position = point.Position + offset;
        transform.Rotation = point.Rotation;
        // The processed directions are replaced too, so that those from before the death don't
        // turn or move the character away from its new pose.
        ref var input = ref World.Get<GeneralInputComponent>(character);
        input.ProcessedRunDirection = input.ProcessedFaceDirection = point.Rotation;
        input.ProcessedMoveDirection = Vector3.Zero;

        // Otherwise a rotating platform on which the character died would carry it on, at a speed that grows with the
        // distance.
        World.Get<KinematicCharacterBody>(character) = new KinematicCharacterBody();
        World.Get<KinematicAndDynamicMovement>(character) = default;
    }

    void ResetCharacterDeadState(Entity character)
    {
        World.Get<Health>(character).Hp = 1;
        ref var dead = ref World.Get<IsDead>(character);
        // Only the death count survives, because HasNoLifeLeft compares it with the limit; without
        // it, limited lives would never run out.
        dead = new IsDead { DeathCounter = dead.DeathCounter };
        World.Get<HitReactionComponent>(character) = default;

        // A hit counts for one death only. The next one is the player's own fault unless somebody hits them again.
        World.Get<HitmarkHolder>(character) = default;
        // Inputs buffered before the return must not act on the new life.
        World.Buffer<Input.Input>(character).Clear();
    }
}
