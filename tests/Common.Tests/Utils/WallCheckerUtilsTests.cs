using System.Numerics;
using Engine.Physics;
using Engine.Transforms;
using Pexa.Common.Character.Checkers.Components;
using Pexa.Common.Character.Checkers.Settings;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Utils;

namespace Pexa.Tests;

public sealed class WallCheckerUtilsTests
{
    [Theory]
    [InlineData(0.75f, 0, 0.4f, true)]
    [InlineData(0.75f, 1, 0.4f, false)]
    [InlineData(1.5f, 0, float.MaxValue, true)]
    public void The_fan_finds_the_nearest_wall_and_room_for_the_feet(
        float ahead,
        float above,
        float distance,
        bool hasFooting
    )
    {
        using var course = new HeroCourse(floor: false).WithBox(
            new Vector3(9, 3, 1),
            new Vector3(0, 3 + above, ahead + 0.5f)
        );
        var physics = new PhysicsWorld();
        physics.Refresh(course.World);
        var preset = new WallCheckerPreset
        {
            CapsulecastOffset = 0.2f,
            MaxWallDistance = 0.6f,
            NumberOfCasts = 5,
            SectorAngle = 180,
            EnableFootPlacementCheck = true,
            FootPlacementHeightOffset = 0.3f,
            BelongsTo = new(EngineConstants.Physics.CharacterController),
            CollidesWith = new(EngineConstants.Physics.Default),
        };

        var wall = WallCheckerUtils.CheckWalls(
            default,
            enabled: true,
            physics,
            LocalTransform.Identity,
            course.World.Get<ColliderInfo>(course.Hero),
            preset,
            new GeneralInputComponent { ProcessedRunDirection = Quaternion.Identity }
        );

        Assert.Equal(distance, wall.DistanceToWall, 0.02f);
        Assert.Equal((distance < 1, hasFooting), (wall.WallExist, wall.HasPlaceForFeet));
    }
}
