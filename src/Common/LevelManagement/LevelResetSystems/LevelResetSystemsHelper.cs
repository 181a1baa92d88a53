using Engine.Character;
using Pexa.Common.GameFlow.PrepareGameBarrier;

namespace Pexa.Common.LevelManagement.LevelResetSystems;

/// <summary>Resets the more complex kinds of entities to how they are at the start of the level.</summary>
public static class LevelResetSystemsHelper
{
    /// <summary>Metres. A hero who is nearer to their spawn point, and not falling from it, stays where they are. Behind a
    /// barrier everybody does at the start of play who doesn't ride on something, however far they have run. Without one
    /// they would be the first at the best places, or beside a neighbour.</summary>
    const float PlaceRadius = 2,
        PlaceDepth = 0.5f;

    /// <summary>Metres around a spawn point in which nobody else may stay, as its player may return there.</summary>
    const float KeptFree = 1.2f;

    /// <summary>Replaces the player's character by a new one.</summary>
    public static void HandleCharacterReset(World world, Entity player)
    {
        var character = world.Get<CharacterLink>(player).CharacterEntity;
        NoteStanding(world, character, ref world.Get<StartingPlace>(player));
        world.Get<CharacterLink>(player) = default;
        RequestUtility.NewSimulation(world, new CreateCharacterForPlayersWithoutThem());
        world.Destroy(character);
        world.Set(player, ScorePolicy.Default);
    }

    /// <summary>Lets the new character stand exactly as the old one did, if that one may stay.</summary>
    static void NoteStanding(World world, Entity character, ref StartingPlace place)
    {
        place.Standing = null;
        if (place.Points == null || !world.TryGet(character, out IsDead death) || death.DeathTime.IsValid)
            return;
        var point = place.Points[place.Index];
        var stands = world.Get<LocalTransform>(character);
        var offset = stands.Position - point.Position;
        var body = world.Get<KinematicCharacterBody>(character);
        var isNear = offset.Length() < PlaceRadius;
        var mayStay =
            IsStartOfPlay(world) && IsBehindBarrier(world, point.Position, stands.Position) is { } isBehind
                ? isBehind && (isNear || body.ParentEntity.IsNull)
                : isNear && OtherPointAt(place, stands) < 0;
        var isFalling = offset.Y <= -PlaceDepth && !body.IsGrounded;
        if (!mayStay || isFalling)
            return;
        place.Standing = point with { Position = stands.Position, Rotation = stands.Rotation };
        if (OtherPointAt(place, stands) is >= 0 and var taken)
            SwapPoints(world, ref place, taken);
    }

    /// <summary>Returns the index of another player's spawn point at which a hero stands, or -1.</summary>
    static int OtherPointAt(in StartingPlace place, in LocalTransform stands)
    {
        for (var i = 0; i < place.Points!.Length; i++)
            if (i != place.Index && Vector3.Distance(place.Points[i].Position, stands.Position) < KeptFree)
                return i;
        return -1;
    }

    /// <summary>Gives a player who stays at another's spawn point that point, and their own to the other, who may have to
    /// return now and would else appear inside them.</summary>
    static void SwapPoints(World world, ref StartingPlace place, int taken)
    {
        foreach (var row in world.Query<StartingPlace>())
        {
            ref var other = ref row.Get<StartingPlace>();
            if (other.Points != place.Points || other.Index != taken)
                continue;
            other.Index = place.Index;
            break;
        }
        place.Index = taken;
    }

    /// <summary>Whether a hero is on the same side of the barrier as their spawn point, as its ends can be passed by a jump;
    /// null without a barrier. The wall may be gone by now, but its posts stay, below the ground.</summary>
    static bool? IsBehindBarrier(World world, Vector3 point, Vector3 hero)
    {
        Vector3? first = null;
        foreach (var row in world.Query<BarrierPillars>())
        {
            var post = row.Get<BarrierPillars>().StartPosition;
            if (first is { } other)
                return Side(other, post, point) * Side(other, post, hero) > 0;
            first = post;
        }
        return null;

        static float Side(Vector3 first, Vector3 second, Vector3 place) =>
            Vector3.Cross(second - first, place - first).Y;
    }

    /// <summary>Whether the countdown has just ended, in this frame or the last. A solo match may run several ticks in a
    /// frame. A level is reset at other times too, and then all return to the start.</summary>
    static bool IsStartOfPlay(World world) =>
        world.TrySingleton(out GameFlowData flow)
        && flow.CurrentState == GameFlowState.Play
        && world.Singleton<NetworkTime>().ServerTick.TicksSince(flow.StateChangeTick)
            <= 2 * LocalTicks.MaxTicksPerFrame;

    /// <summary>Empties a dispenser, so that its first item appears again after the initial delay. Dropped items are
    /// removed.</summary>
    public static void HandleItemDispenserReset(World world, Entity entity, NetworkTick now)
    {
        if (!world.TryGet(entity, out ItemDispenser dispenser))
        {
            world.Destroy(entity);
            return;
        }
        ref var state = ref world.Get<ItemDispenserState>(entity);
        state.CurrentItem = state.PrevItem = default;
        state.DelayedTimeOfSpawn = After(world, now, dispenser.FirstSpawnDelay);
        state.DelayedTimeOfDestroy = default;
        state.IsFirstSpawn = true;
    }

    /// <inheritdoc cref="HandleItemDispenserReset"/>
    public static void HandleCollectablesReset(World world, Entity entity, NetworkTick now)
    {
        if (!world.TryGet(entity, out CollectablesDispenser dispenser))
        {
            world.Destroy(entity);
            return;
        }
        ref var state = ref world.Get<CollectablesDispenserState>(entity);
        state.CurrentItem = default;
        state.DelayedTimeOfSpawn = After(world, now, dispenser.FirstSpawnDelay);
        state.DelayedTimeOfDestroy = default;
        state.IsFirstSpawn = true;
    }

    public static void HandleDispenserManagerReset(World world, Entity entity)
    {
        world.Get<ItemDispenserQueueManager>(entity).BufferIndex = ItemDispenserQueueManager.None;
        foreach (ref var last in world.TryBuffer<LastItemBuffer>(entity))
            last.ItemIndex = ItemDispenserQueueManager.None;
    }

    /// <summary>Moves a platform back to its first waypoint, where it waits or starts its timetable.</summary>
    public static void HandleMovingPlatformReset(World world, Entity entity, NetworkTick now)
    {
        ref var platform = ref world.Get<MovingPlatform.MovingPlatform>(entity);
        platform.StartMoveTick = world.TryGet(entity, out MovingPlatformPhase phase) ? now.Add(-phase.Ticks) : now;
        platform.PauseMoveTick = platform.InitializePaused ? platform.StartMoveTick : NetworkTick.Invalid;
        ref var transform = ref world.Get<LocalTransform>(entity);
        if (!platform.Timetable.IsEmpty)
            transform.Position = platform.Timetable[0].Position;
        transform.Rotation = platform.StartRotation;
    }

    static NetworkTick After(World world, NetworkTick now, float seconds) =>
        now.Add(TimeExtensions.TicksByRate(seconds, world.Singleton<TickRate>().SimulationTickRate));
}
