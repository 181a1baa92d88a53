namespace Pexa.Common.MovingPlatform;

public partial struct MovingPlatform
{
    /// <summary>Calculates the position at a tick. Returns false if the timetable has none. The index of a waypoint and
    /// its effect are only returned for the very tick at which the waypoint is reached.</summary>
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
        position = from.Position + Clamp01(GetTime(Fraction(loopTick, from, to), to)) * (to.Position - from.Position);
        return true;
    }

    /// <summary>Calculates the rotation at a tick. If it returns false, the rotation is
    /// <see cref="StartRotation"/>.</summary>
    /// <param name="dt">Duration of a tick in seconds.</param>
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
                : Rotations.Slerp(from.Rotation, to.Rotation, GetTime(Clamp01(Fraction(loopTick, from, to)), from));
        return true;
    }

    /// <summary>Returns the value that <see cref="WaypointIndex"/> has at a tick, which follows from the
    /// timetable.</summary>
    public readonly int WaypointIndexAt(NetworkTick tick)
    {
        if (IsForceMovingByAction)
            return -1;
        var loopTick = FullTimeLoop == 0 ? default : LoopTick(PauseMoveTick.IsValid ? PauseMoveTick : tick);
        return TryGetIndexRange(loopTick, out var last, out _) ? Timetable[last].IndexWithoutWait : WaypointIndex;
    }

    /// <summary>Finds the timetable entries before and after a tick of the loop. Both are the same if an entry has
    /// exactly that tick.</summary>
    public readonly bool TryGetIndexRange(NetworkTick target, out int left, out int right)
    {
        var entries = Timetable;
        left = right = -1;
        if (entries.IsEmpty || entries[0].Tick.IsNewerThan(target) || target.IsNewerThan(entries[^1].Tick))
            return false;
        var low = 0;
        var high = entries.Length - 1;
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

    /// <summary>Returns how much of the distance to the next waypoint is done, by the elapsed share of the time and the
    /// waypoint's curve.</summary>
    public readonly float GetTime(float fraction, in MovingPlatformWaypointData waypoint) =>
        waypoint.CurveSpeedIndex == -1 ? fraction : WayPoints!.SpeedCurves[waypoint.CurveSpeedIndex].Evaluate(fraction);

    /// <summary>Returns the tick within the loop. Before the start, it is outside all entries.</summary>
    readonly NetworkTick LoopTick(NetworkTick tick) => new((uint)(tick.TicksSince(StartMoveTick) % FullTimeLoop));

    static float Fraction(NetworkTick tick, in MovingPlatformWaypointData from, in MovingPlatformWaypointData to) =>
        (float)tick.TicksSince(from.Tick) / to.Tick.TicksSince(from.Tick);

    static float Clamp01(float value) => float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
}
