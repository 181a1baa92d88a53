namespace Pexa.Common.Gameplay.Items.MovingDispenser;

/// <summary>Adjusts each new item in the world once: an item that was dropped through a wall is moved back in front of
/// the wall, and one that lies on a moving platform is attached to the platform.</summary>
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
            var transform = row.Get<LocalTransform>();
            var dropped = transform.Position;
            if (row.Has<CheckWallDispenserTag>())
            {
                var wall = row.Get<CheckWallDispenserTag>();
                if (physics.CastRay(wall.Position, dropped, wall.CollisionFilter, out var hit))
                {
                    transform.Position = hit.Position;
                    commands.Set(row.Entity, transform);
                }
            }
            var tag = row.Get<MovingDispenserTag>();
            _hits.Clear();
            physics.OverlapSphere(dropped, tag.Radius, tag.BelongLayer, _hits);
            foreach (var hit in _hits)
            {
                if (hit.Entity == row.Entity || !World.Has<MovingPlatformChilds>(hit.Entity))
                    continue;
                var offset = transform.Position - World.WorldTransform(hit.Entity).Position;
                commands.Append(hit.Entity, new MovingPlatformChilds { Entity = row.Entity, Offset = offset });
                break;
            }
        }
    }
}
