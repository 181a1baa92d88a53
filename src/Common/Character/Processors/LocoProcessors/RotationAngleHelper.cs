using Pexa.Utils;

namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Calculates how a character turns to face what hit them.</summary>
public static class RotationAngleHelper
{
    public struct Result
    {
        /// <summary>Degrees to turn in each tick; the whole turn at once when <see cref="TickCount"/> is 0.</summary>
        public float AngleInTick;
        public uint TickCount;
    }

    /// <summary>Takes the first entry whose range holds the angle of the hit. Without one, `result` stays as it
    /// is.</summary>
    public static void Get(
        in WorldContext world,
        HitReactionRotationData[]? rotations,
        Vector3 lookDirection,
        Vector3 hitDirection,
        float angle,
        ref Result result
    )
    {
        foreach (ref readonly var entry in rotations.AsSpan())
        {
            if (!(entry.RotationMinAngle <= angle && angle <= entry.RotationMaxAngle))
                continue;
            var turn = GetAngle(entry, lookDirection, hitDirection);
            var ticks = Math.Max(0, (entry.LerpTime * world.SimulationTickRate).TruncToInt());
            result =
                ticks < 2
                    ? new Result { AngleInTick = turn }
                    : new Result { AngleInTick = turn / (ticks - 1), TickCount = (uint)ticks };
            return;
        }
    }

    /// <summary>Calculates the turn in degrees.</summary>
    public static float GetAngle(in HitReactionRotationData entry, Vector3 lookDirection, Vector3 hitDirection)
    {
        var angle = YawBetween(lookDirection, hitDirection) + entry.VectorOffset;
        if (!entry.UseShortestWay)
            return angle;
        var size = MathF.Abs(angle);
        return MathU.Sign(angle) * (size > 180 ? -MathF.Abs(size - 360) : size);
    }

    /// <summary>The yaw of the shortest rotation from one direction to another, from 0 to below 360; 0 when either
    /// direction is zero.</summary>
    public static float YawBetween(Vector3 from, Vector3 to) =>
        from == Vector3.Zero || to == Vector3.Zero ? 0 : Rotations.Positive(MathU.FromToRotation(from, to).Yaw());
}
