namespace Pexa.Common.Replication;

/// <summary>After a client has gone back to a snapshot: what the ticks after it had begun is given up, and what follows
/// from the snapshot is put right before the first of them runs again.</summary>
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

/// <summary>Gives the shots that came from the server what does not travel: how they fall, and when they were
/// fired.</summary>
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
