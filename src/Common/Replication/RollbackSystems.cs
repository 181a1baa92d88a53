namespace Pexa.Common.Replication;

/// <summary>Runs after a client has rolled back to a snapshot, before it replays the first tick. It drops requests from
/// the ticks after the snapshot, and updates what follows from the snapshot's state.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<AfterRollbackGroup>]
public sealed class RollbackSystem : SystemBase
{
    Query _requests = null!;

    protected override void OnCreate() =>
        _requests = Query()
            .Any<SpawnFromQueueRequest>()
            .Any<DispenserEnableRequest>()
            .Any<MovingPlatformForceMovementRequest>();

    protected override void OnUpdate()
    {
        _requests.DestroyAll();
        World.System<ImpactEffectSystem>().GoBackTo(World.Singleton<NetworkTime>().ServerTick);
        World.System<UpdateLocoViewStateSystem>().UpdateNow();
        World.System<EndPredictedSimulationCommandBufferSystem>().UpdateNow();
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
