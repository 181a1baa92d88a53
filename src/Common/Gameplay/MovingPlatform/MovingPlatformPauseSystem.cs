/*
 * Handles pause requests by changing the platform component in place, so MovingPlatformSystem,
 * which runs later in the group, obeys in the same tick. A valid PauseMoveTick is what marks a
 * platform as paused; Stop sets it, and Start turns it into a shifted StartMoveTick.
 */
using Platform = Pexa.Common.MovingPlatform.MovingPlatform;

namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>Stops and starts platforms on request. A platform that starts again continues from where it
/// stopped.</summary>
[InGroup<BeforePhysicsGroup>]
[Before<MovingPlatformSystem>]
public sealed class MovingPlatformPauseSystem : SystemBase
{
    Query _requests = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<LevelMapLoaded>();
        Require(_requests = Query<MovingPlatformPauseRequest>(), nameof(MovingPlatformPauseRequest));
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<WorldContext>().CurrentTick;
        using var all = _requests.Copy();
        foreach (var entity in all)
        {
            var request = World.Get<MovingPlatformPauseRequest>(entity);
            if (!World.Has<Platform>(request.Target))
                continue;
            ref var platform = ref World.Get<Platform>(request.Target);
            if (request.Pause)
                Stop(ref platform, now);
            else if (platform.PauseMoveTick.IsValid)
                Start(ref platform, now);
        }
        // Also removes requests whose target has no platform, so they don't pile up.
        _requests.DestroyAll();
    }

    public static void Stop(ref Platform platform, NetworkTick now)
    {
        platform.PauseMoveTick = now;
        // With equal poses, characters on the platform aren't carried on while it stands.
        platform.PreviousFixedRateTransform = platform.CurrentFixedRateTransform;
        platform.PausedByLocoStateMachine = true;
    }

    public static void Start(ref Platform platform, NetworkTick now)
    {
        // Keeps the time already travelled. Started at 100 and paused at 160, a platform resumed
        // at 500 gets the start 440, so 60 ticks have passed again. PauseMoveTick must still be
        // valid here and is cleared afterwards.
        platform.StartMoveTick = now.Add(-platform.PauseMoveTick.TicksSince(platform.StartMoveTick));
        platform.PauseMoveTick = NetworkTick.Invalid;

        // A platform that stopped by itself is exactly at its waypoint. Marked as waiting, it doesn't stop there again.
        if (platform.DisableAutomovement && !platform.PausedByLocoStateMachine)
            platform.IsWaiting = true;
        platform.PausedByLocoStateMachine = false;
    }
}
