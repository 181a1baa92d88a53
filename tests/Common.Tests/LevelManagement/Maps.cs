/*
 * Loads each map named in the level table into a world of its own, builds the physics from it and
 * checks its spawn points. A map that several stages share is tested once.
 */
using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Physics;
using Engine.Scenes;
using Pexa.Common.LevelManagement.Bounds;
using Pexa.Common.Match;
using Pexa.Common.Spawn.Components;

namespace Pexa.Tests;

/// <summary>Tests that every map of the level table can be played.</summary>
public sealed class Maps
{
    [Fact]
    public void Each_is_without_mistakes_and_has_ground_where_players_come_in()
    {
        Log.Quiet = true;
        var content = new MatchContent(ContentFolder.Find());
        foreach (
            var map in content
                .Levels.Config.Levels.SelectMany(level => level.Stages)
                .SelectMany(stage => stage.MapPool)
                .Distinct()
        )
        {
            using var world = new World(map);
            content.AddTo(world);
            content.Scenes.Fill(world, world.Create(), $"levels/{map}.json"); // tells all mistakes of the file
            var physics = new PhysicsWorld();
            physics.Refresh(world);
            var places = world.Singleton<RespawnSystemPreset>().SettingsRef;
            var bounds = world.Singleton<LevelBoundsBox>();
            // The training is played alone; any other map needs twelve places in its first set.
            var players = map == "training" ? 1 : 12;
            Assert.True(places.Sets[0].RespawnPoints.Length >= players, $"{map} has no room for all");
            foreach (var point in places.AllPoints)
            {
                // The ray runs from one unit above the point to one below, so ground a little off
                // its height still counts. Triggers do not, as nobody can stand on them.
                var lands = physics.CastRay(
                    point.Position + Vector3.UnitY,
                    point.Position - Vector3.UnitY,
                    CollisionFilter.Default,
                    out _,
                    QueryInteraction.IgnoreTriggers
                );
                // Ground at or below the lower bound of the level is no use either.
                Assert.True(
                    lands && point.Position.Y > bounds.Min.Y,
                    $"{map}: no ground below '{point.Name}' at {point.Position}"
                );
            }
        }
    }
}
