using Engine.Character;

namespace Pexa.Common.Replication;

/// <summary>Remembers the requests that each tick leaves for the next one, because snapshots don't contain
/// them.</summary>
sealed class PendingRequests<T>(World world)
    where T : struct, IComponent
{
    readonly Query _pending = world.Query<T>();
    readonly List<(NetworkTick Tick, T Request)> _past = [];

    /// <summary>Called at the end of each tick, new or replayed.</summary>
    public void Remember(NetworkTick tick)
    {
        for (var i = _past.Count - 1; i >= 0; i--)
            if (Math.Abs(tick.TicksSince(_past[i].Tick)) >= RollsBackAttribute.Ticks || _past[i].Tick == tick)
                _past.RemoveAt(i);
        foreach (var row in _pending)
            _past.Add((tick, row.Get<T>()));
    }

    /// <summary>Replaces the present requests by those that were pending at the end of a tick.</summary>
    public void GoBackTo(NetworkTick tick)
    {
        _pending.DestroyAll();
        foreach (var (pendingTick, request) in _past)
            if (pendingTick == tick)
                world.Create(request);
    }
}

/// <summary>Remembers at the end of each tick what <see cref="RollbackSystem"/> needs to go back to it.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<EndPredictedSimulationSystemGroup>(Last = true)]
public sealed class RememberRequestsSystem : SystemBase
{
    protected override void OnUpdate() =>
        World.System<RollbackSystem>().Remember(World.Singleton<NetworkTime>().ServerTick);
}

/// <summary>Runs after a client has rolled back to a snapshot, before it replays the first tick. It puts back the
/// requests that were pending at the snapshot's tick, drops later ones, and updates what follows from the snapshot's
/// state.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<AfterRollbackGroup>]
public sealed class RollbackSystem : SystemBase
{
    PendingRequests<SpawnFromQueueRequest> _itemsToSpawn = null!;
    PendingRequests<DispenserEnableRequest> _dispensersToSwitch = null!;
    PendingRequests<MovingPlatformPauseRequest> _platformsToSwitch = null!;

    protected override void OnCreate()
    {
        _itemsToSpawn = new(World);
        _dispensersToSwitch = new(World);
        _platformsToSwitch = new(World);
    }

    internal void Remember(NetworkTick tick)
    {
        _itemsToSpawn.Remember(tick);
        _dispensersToSwitch.Remember(tick);
        _platformsToSwitch.Remember(tick);
    }

    protected override void OnUpdate()
    {
        var tick = World.Singleton<NetworkTime>().ServerTick;
        _itemsToSpawn.GoBackTo(tick);
        _dispensersToSwitch.GoBackTo(tick);
        _platformsToSwitch.GoBackTo(tick);
        Query<MovingPlatformForceMovementRequest>().DestroyAll();
        World.System<ImpactEffectSystem>().GoBackTo(World.Singleton<NetworkTime>().ServerTick);
        World.System<UpdateLocoViewStateSystem>().UpdateNow();
        World.System<EndPredictedSimulationCommandBufferSystem>().UpdateNow();
    }
}

/// <summary>Works out the values of platforms that the server doesn't send.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<AfterRollbackGroup>]
public sealed class ArrivedPlatformSystem : SystemBase
{
    protected override void OnUpdate()
    {
        var tick = World.Singleton<NetworkTime>().ServerTick;
        foreach (var row in World.Query<MovingPlatform.MovingPlatform, TrackedTransform, Predicted>())
        {
            ref var platform = ref row.Get<MovingPlatform.MovingPlatform>();
            ref readonly var tracked = ref row.Get<TrackedTransform>();
            platform.CurrentFixedRateTransform = tracked.CurrentFixedRateTransform;
            platform.PreviousFixedRateTransform = tracked.PreviousFixedRateTransform;
            platform.WaypointIndex = platform.WaypointIndexAt(tick);
        }
    }
}

/// <summary>Sets the values of projectiles from the server that are not replicated: their gravity, and the tick at
/// which they were fired.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<AfterRollbackGroup>]
public sealed class ArrivedProjectileSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<RangedWeaponProjectile>();
        Require<ItemWithRangedWeaponAssociationSingletonStorage>();
        Require<RangedWeaponsSettingsSingletonStorage>();
    }

    protected override void OnUpdate()
    {
        var weapons = World.Singleton<ItemWithRangedWeaponAssociationSingletonStorage>();
        var settings = World.Singleton<RangedWeaponsSettingsSingletonStorage>();
        foreach (var row in World.Query<RangedWeaponProjectile, GravityFactor, Replicated>())
        {
            ref var projectile = ref row.Get<RangedWeaponProjectile>();
            projectile.CreateTick = row.Get<Replicated>().Name.SpawnTick;
            if (
                weapons.TryGetItemRangedPresetHash(projectile.ItemType, out var hash)
                && settings.TryGetRangedWeaponPreset(hash, out var preset)
            )
                row.Get<GravityFactor>().Value = preset.Gravity;
        }
    }
}
