namespace Pexa.Common.MovingPlatform;

public partial struct MovingPlatform
{
    /// <summary>Where the platform is at a tick. False when its timetable doesn't say. The number of a waypoint and its
    /// effect come with the very tick at which it is reached.</summary>
    public readonly bool TryGetPosition(
        NetworkTick currentTick,
        out Vector3 position,
        out bool hasEffect,
        out ImpactEffectActionPreset effectPreset,
        out bool spawnEffectsAsChild,
        out int reachedIndex
    )
    {
        position = Vector3.Zero;
        hasEffect = false;
        effectPreset = default;
        spawnEffectsAsChild = false;
        reachedIndex = -1;
        if (FullTimeLoop == 0)
            return false;
        var loopTick = LoopTick(currentTick);
        if (!TryGetIndexRange(loopTick, out var left, out var right))
            return false;
        ref readonly var from = ref Timetable[left];
        if (left == right)
        {
            position = from.Position;
            reachedIndex = from.IndexWithoutWait;
            if (from.Effect.PresetId.IsEmpty)
                return true;
            hasEffect = true;
            effectPreset = from.Effect;
            spawnEffectsAsChild = from.SpawnEffectsAsChild;
            return true;
        }
        ref readonly var to = ref Timetable[right];
        position = from.Position + Share(GetTime(Fraction(loopTick, from, to), to)) * (to.Position - from.Position);
        return true;
    }

    /// <summary>How the platform is turned at a tick; <see cref="StartRotation"/> when false.</summary>
    /// <param name="dt">Seconds a tick.</param>
    public readonly bool TryGetRotation(NetworkTick currentTick, float dt, out Quaternion rotation)
    {
        rotation = StartRotation;
        if (Mode != EPlatformMode.Rotation)
        {
            if (VerticalRotationSpeed == 0)
                return false;
            rotation =
                StartRotation
                * Rotations.AboutUp(VerticalRotationSpeed * currentTick.TicksSince(StartMoveTick) * dt % 360);
            return true;
        }
        if (FullTimeLoop == 0)
            return false;
        var loopTick = LoopTick(currentTick);
        if (!TryGetIndexRange(loopTick, out var left, out var right))
            return false;
        ref readonly var from = ref Timetable[left];
        ref readonly var to = ref Timetable[right];
        rotation =
            left == right
                ? from.Rotation
                : Rotations.Slerp(from.Rotation, to.Rotation, GetTime(Share(Fraction(loopTick, from, to)), from));
        return true;
    }

    /// <summary>The entries around a tick of the loop; one and the same when the tick is its own.</summary>
    public readonly bool TryGetIndexRange(NetworkTick target, out int left, out int right)
    {
        var entries = Timetable;
        left = right = -1;
        if (entries.IsEmpty || entries[0].Tick.IsNewerThan(target) || target.IsNewerThan(entries[^1].Tick))
            return false;
        var (low, high) = (0, entries.Length - 1);
        while (high >= low)
        {
            var middle = low + (high - low) / 2;
            if (entries[middle].Tick == target)
            {
                left = right = middle;
                return true;
            }
            if (target.IsNewerThan(entries[middle].Tick))
                low = middle + 1;
            else
                high = middle - 1;
        }
        left = high;
        right = low;
        return true;
    }

    /// <summary>How far along a leg is after a share of its time, by the curve of a waypoint.</summary>
    public readonly float GetTime(float fraction, in MovingPlatformWaypointData waypoint) =>
        waypoint.CurveSpeedIndex == -1 ? fraction : WayPoints!.SpeedCurves[waypoint.CurveSpeedIndex].Evaluate(fraction);

    /// <summary>Before the start this is far from every entry.</summary>
    readonly NetworkTick LoopTick(NetworkTick tick) => new((uint)(tick.TicksSince(StartMoveTick) % FullTimeLoop));

    static float Fraction(NetworkTick tick, in MovingPlatformWaypointData from, in MovingPlatformWaypointData to) =>
        (float)tick.TicksSince(from.Tick) / to.Tick.TicksSince(from.Tick);

    static float Share(float value) => float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
}
