namespace Pexa.Common.Gameplay.Items.MovingDispenser;

/// <summary>Settles each new item in the world once: one that was dropped through a wall comes back to this side of
/// it, and one that lies on a moving platform rides along.</summary>
[InGroup<AfterPhysicsGroup>]
public sealed class MovingDispenserSystem : SystemBase
{
    readonly List<DistanceHit> _hits = new(16);
    Query _pickups = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require(_pickups = Query().All<MovingDispenserTag, LocalTransform>(), nameof(MovingDispenserTag));
    }

    protected override void OnUpdate()
    {
        var physics = World.Singleton<WorldContext>().PhysicsWorld;
        var commands = World.Commands<AfterFrameDataSystemEcb>();
        foreach (var row in _pickups)
        {
            commands.Remove<MovingDispenserTag>(row.Entity);
            commands.Remove<CheckWallDispenserTag>(row.Entity);
            var place = row.Get<LocalTransform>();
            var dropped = place.Position;
            if (row.Has<CheckWallDispenserTag>())
            {
                var wall = row.Get<CheckWallDispenserTag>();
                if (physics.CastRay(wall.Position, dropped, wall.CollisionFilter, out var hit))
                {
                    place.Position = hit.Position;
                    commands.Set(row.Entity, place);
                }
            }
            var tag = row.Get<MovingDispenserTag>();
            _hits.Clear();
            physics.OverlapSphere(dropped, tag.Radius, tag.BelongLayer, _hits);
            foreach (var hit in _hits)
            {
                if (hit.Entity == row.Entity || !World.Has<MovingPlatformChilds>(hit.Entity))
                    continue;
                var offset = place.Position - World.WorldTransform(hit.Entity).Position;
                commands.Append(hit.Entity, new MovingPlatformChilds { Entity = row.Entity, Offset = offset });
                break;
            }
        }
    }
}
