/*
 * Copies both poses of each platform over the tracked ones. It must run after
 * TrackedTransformSystem, so that these values stand, and before the characters are updated with
 * them.
 */
using Engine.Character;
using Platform = Pexa.Common.MovingPlatform.MovingPlatform;

namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>Gives the physics the exact poses of the platforms' timetables, by which characters on them are
/// moved.</summary>
[InGroup<AfterPhysicsGroup>]
[After<TrackedTransformSystem>]
[Before<CharacterUpdateGroup>]
public sealed class MovingPlatformsTrackedTransformSystem : SystemBase
{
    Query _platforms = null!;

    protected override void OnCreate() => Require(_platforms = Query().All<TrackedTransform, Platform>(), "a platform");

    protected override void OnUpdate()
    {
        foreach (var chunk in _platforms.Chunks)
        {
            var tracked = chunk.Span<TrackedTransform>();
            var poses = chunk.Span<Platform>();
            // Both spans come from the same chunk, so one index means the same entity in both.
            for (var i = 0; i < poses.Length; i++)
            {
                tracked[i].PreviousFixedRateTransform = poses[i].PreviousFixedRateTransform;
                tracked[i].CurrentFixedRateTransform = poses[i].CurrentFixedRateTransform;
            }
        }
    }
}
