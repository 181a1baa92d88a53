/*
 * Runs before the interpolation system and, for each platform flagged as teleporting, makes the
 * blend start from the pose the platform has now. The flag is a one-shot request that is used up
 * here.
 */
using Pexa.Common.MovingPlatform;

namespace Pexa.Client.Rendering;

/// <summary>Draws a teleported platform at its new position at once, instead of interpolating the jump.</summary>
[InGroup<TransformGroup>]
[Before<InterpolationSystem>]
[RunsIn(WorldKind.Client | WorldKind.Local)]
public sealed class MovingPlatformInterpolationStopper : SystemBase
{
    Query _platforms = null!;

    protected override void OnCreate() =>
        Require(_platforms = Query().All<LocalTransform, MovingPlatform, Interpolation>(), "a platform");

    protected override void OnUpdate()
    {
        foreach (var row in _platforms)
        {
            ref var platform = ref row.Get<MovingPlatform>();
            if (!platform.isTeleporting)
                continue;
            // Left set, the flag would suppress interpolation in every later update too, and the
            // platform's ordinary movement would no longer be smoothed.
            platform.isTeleporting = false;
            ref var drawn = ref row.Get<Interpolation>();
            drawn.SkipNextInterpolation();
            drawn.InterpolationFromTransform = row.Get<LocalTransform>().Rigid;
        }
    }
}
