using System.Numerics;
using Engine.Maths;
using Engine.Netcode;
using Pexa.Utils.Extensions;
using static System.MathF;

namespace Pexa.Utils;

/// <summary>Vector and rotation helpers of the simulation. Angles are in degrees unless stated otherwise. Functions
/// with the same name in <see cref="MathHelper"/> and <see cref="EngineMathExtensions"/> round differently, so don't
/// replace one by the other in existing code.</summary>
public static class MathU
{
    /// <summary>Difference between 1 and the next larger float.</summary>
    const float Epsilon = 1.1920929e-7f;

    /// <summary>Smallest float greater than 0.</summary>
    const float Smallest = float.Epsilon;

    internal const float ShortestSide = 1e-15f;

    public static Vector2 Abs(Vector2 v) => Vector2.Abs(v);

    public static Vector3 Abs(Vector3 v) => Vector3.Abs(v);

    public static float Angle(Vector3 from, Vector3 to)
    {
        var sides = (float)Math.Sqrt(from.LengthSquared() * to.LengthSquared());
        return sides < ShortestSide ? 0 : Acos(Vector3.Dot(from, to) / sides) * Euler.ToDegrees;
    }

    /// <summary>Returns the angle between two vectors, with the sign of the rotation about the axis. The result is 0 if
    /// the axis lies in the plane of the two vectors.</summary>
    public static float SignedAngle(Vector3 from, Vector3 to, Vector3 axis)
    {
        var x = (float)((double)from.Y * to.Z - (double)from.Z * to.Y);
        var y = (float)((double)from.Z * to.X - (double)from.X * to.Z);
        var z = (float)((double)from.X * to.Y - (double)from.Y * to.X);
        return Angle(from, to) * Sign((float)((double)axis.X * x + (double)axis.Y * y + (double)axis.Z * z));
    }

    /// <summary>Returns the angle between two rotations in radians.</summary>
    public static float Angle(Quaternion q1, Quaternion q2)
    {
        var dot = Quaternion.Dot(q1, q2);
        return dot > 0.99999899f ? 0 : 2 * (float)Math.Acos(Min(MathF.Abs(dot), 1));
    }

    /// <summary>Rotates by at most <paramref name="maxDegreesDelta"/>, which is in radians despite its name.</summary>
    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegreesDelta)
    {
        var angle = Angle(from, to);
        return angle < Smallest ? to : Rotations.Slerp(from, to, AtMost(maxDegreesDelta / angle, 1));
    }

    /// <summary>Returns whether the two components of a vector are approximately equal.</summary>
    public static bool Approximately(Vector2 a) => Approximately(a.X, a.Y);

    public static bool Approximately(Vector2 a, Vector2 b) => Approximately(a.X, b.X) && Approximately(a.Y, b.Y);

    public static bool Approximately(Vector3 a, Vector3 b) =>
        Approximately(a.X, b.X) && Approximately(a.Y, b.Y) && Approximately(a.Z, b.Z);

    public static bool Approximately(float a, float b) => MathF.Abs(a - b) < Epsilon;

    /// <summary>Returns the absolute value of <paramref name="a"/> with the sign of <paramref name="b"/>; 0 if b is
    /// 0.</summary>
    public static double CopySign(double a, double b) =>
        b > 0 ? Math.Abs(a)
        : b < 0 ? -Math.Abs(a)
        : 0;

    public static Vector3 ClosestPointOnPlane(Plane plane, Vector3 point) =>
        point - (Vector3.Dot(plane.Normal, point) + plane.D) * plane.Normal;

    public static float lengthXZ(Vector3 x) => Sqrt(x.X * x.X + x.Z * x.Z);

    public static float lengthXY(Vector3 x) => Sqrt(x.X * x.X + x.Y * x.Y);

    public static float lengthYZ(Vector3 x) => Sqrt(x.Y * x.Y + x.Z * x.Z);

    public static Vector3 GetEulerAngles(Quaternion q) => new(GetEulerX(q), GetEulerY(q), GetEulerZ(q));

    public static float GetEulerX(Quaternion q) =>
        (float)Math.Atan2((q.Y * q.Z + q.W * q.X) * 2, 1 - (q.Y * q.Y + q.X * q.X) * 2) * Euler.ToDegrees;

    public static float GetEulerZ(Quaternion q) =>
        (float)Math.Atan2((q.X * q.Y + q.W * q.Z) * 2, 1 - (q.Z * q.Z + q.Y * q.Y) * 2) * Euler.ToDegrees;

    public static float GetEulerY(Quaternion q)
    {
        var sine = (q.W * q.Y - q.Z * q.X) * 2;
        return (MathF.Abs(sine) < 1 ? (float)Math.Asin(sine) : Sign(sine) * 1.5707964f) * Euler.ToDegrees;
    }

    /// <summary>Returns the shortest rotation from one direction to another. The vectors may have any length. Opposite
    /// vectors give a half turn.</summary>
    public static Quaternion FromToRotation(Vector3 from, Vector3 to)
    {
        var half = Acos(Vector3.Dot(from * (1 / from.Length()), to * (1 / to.Length()))) * 0.5f;
        var axis = Vector3.Cross(from, to);
        var square = axis.LengthSquared();
        if (square < 1e-10f)
            EngineMathExtensions.CalculatePerpendicularNormalized(from, out axis);
        else
            axis *= 1 / Sqrt(square);
        return new Quaternion(axis * (float)Math.Sin(half), (float)Math.Cos(half));
    }

    public static float MoveValueTo(float value, float speed, float aim)
    {
        var step = MathF.Abs(speed);
        return step > MathF.Abs(value - aim) ? aim
            : value > aim ? value - step
            : value + step;
    }

    /// <inheritdoc cref="Numbers.NormalizeOrZero(Vector3)"/>
    public static Vector3 Normalize(Vector3 vector) => vector.NormalizeOrZero();

    /// <summary>Removes the part of a vector that is parallel to a unit normal.</summary>
    public static Vector3 ProjectOntoPlane(Vector3 vector, Vector3 planeNormal) =>
        vector - Vector3.Dot(vector, planeNormal) * planeNormal;

    public static float DeltaAngle(float current, float target) => MathHelper.DeltaAngle(current, target);

    public static float Repeat(float t, float length) => MathHelper.Repeat(t, length);

    /// <summary>Rotates a vector counter-clockwise.</summary>
    public static Vector2 Rotate(Vector2 v, float angle)
    {
        var (sine, cosine) = Math.SinCos(angle * Euler.ToRadians);
        return EngineMathExtensions.Rotate(v, (float)sine, (float)cosine);
    }

    /// <summary>Returns exactly 0 or 1 for values that are very close to them.</summary>
    public static float RefineFloat(float value)
    {
        if (MathF.Abs(value) < Max(1e-6f * MathF.Abs(value), 8 * Smallest))
            return 0;
        return MathF.Abs(1 - value) < Max(1e-6f * Max(1, MathF.Abs(value)), 8 * Smallest) ? 1 : value;
    }

    /// <summary>Adds a delay to a tick, rounded to the nearest whole number of ticks; halves are rounded to
    /// even.</summary>
    public static void AddDelay(ref NetworkTick tick, float delay) =>
        tick = tick.AddWhole(Round(delay, MidpointRounding.ToEven));

    /// <inheritdoc cref="AddDelay(ref NetworkTick, float)"/>
    public static void AddDelay(ref NetworkTick tick, float time, float deltaTime) =>
        AddDelay(ref tick, time / deltaTime);

    public static bool IsNaN(Vector3 value) => float.IsNaN(value.X) || float.IsNaN(value.Y) || float.IsNaN(value.Z);

    public static bool IsNaN(Quaternion value) =>
        float.IsNaN(value.X) || float.IsNaN(value.Y) || float.IsNaN(value.Z) || float.IsNaN(value.W);

    /// <summary>Returns -1, 0 or 1; 0 for NaN.</summary>
    public static float Sign(float value) =>
        value > 0 ? 1
        : value < 0 ? -1
        : 0;

    /// <summary>Returns the smaller value; NaN gives <paramref name="most"/>.</summary>
    internal static float AtMost(float value, float most) => value < most ? value : most;

    internal static float Clamp(float value, float min, float max) => Max(min, AtMost(value, max));

    internal static float Acos(float cosine) => (float)Math.Acos(Clamp(cosine, -1, 1));
}
