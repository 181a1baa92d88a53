using System.Numerics;
using Engine.Maths;
using static System.MathF;

namespace Pexa.Utils.Extensions;

public static class EngineMathExtensions
{
    /// <summary>Squared lengths of cross products below this belong to parallel vectors.</summary>
    const float Parallel = 1e-10f;

    /// <summary>Squared sine of the middle angle from which on the first and the last rotation have the same
    /// axis.</summary>
    const float GimbalLock = 0.99999595f;

    public static Vector3 ProjectOntoPlane(Vector3 vector, Vector3 planeNormal) =>
        MathU.ProjectOntoPlane(vector, planeNormal);

    public static double CopySign(double a, double b) => MathU.CopySign(a, b);

    public static float MoveValueTo(float value, float speed, float aim) => MathU.MoveValueTo(value, speed, aim);

    public static Vector3 Abs(Vector3 v) => Vector3.Abs(v);

    /// <summary>Rotates a vector counter-clockwise.</summary>
    public static Vector2 Rotate(Vector2 v, float angle) =>
        Rotate(v, Sin(angle * Euler.ToRadians), Cos(angle * Euler.ToRadians));

    internal static Vector2 Rotate(Vector2 v, float sine, float cosine) =>
        new(v.X * cosine - v.Y * sine, v.Y * cosine + v.X * sine);

    /// <summary>Returns whether two numbers differ by less than a millionth of the larger one.</summary>
    public static bool Approximately(float a, float b) =>
        MathF.Abs(b - a) < Max(1e-6f * Max(MathF.Abs(a), MathF.Abs(b)), 9.5367432e-7f);

    /// <summary>Returns the shortest rotation between two unit vectors. Opposite vectors give a half turn.</summary>
    public static Quaternion FromToRotation(Vector3 from, Vector3 to)
    {
        var half = Vector3.Dot(from, to) * 0.5f;
        var cross = Vector3.Cross(from, to);
        var square = cross.LengthSquared();
        if (square < Parallel)
            CalculatePerpendicularNormalized(from, out cross);
        else
            cross *= 1 / Sqrt(square);
        return new Quaternion(cross * Root(0.5f - half), Root(0.5f + half));

        static float Root(float square) => square < Parallel ? 0 : square * (1 / Sqrt(square));
    }

    /// <summary>Returns a unit vector at right angles to a given vector, which must not be zero.</summary>
    public static void CalculatePerpendicularNormalized(Vector3 v, out Vector3 p)
    {
        var a = v.X * v.X + v.Y * v.Y;
        var b = v.X * v.X + v.Z * v.Z;
        p = a > b ? new Vector3(-v.Y, v.X, 0) * (1 / Sqrt(a)) : new Vector3(-v.Z, 0, v.X) * (1 / Sqrt(b));
    }

    /// <summary>Returns the angles about X, Y and Z that make up a rotation if they are applied in the given order. In
    /// gimbal lock, when the first and the last rotation have the same axis, one of them is 0.</summary>
    public static Vector3 ToEuler(Quaternion q, RotationOrder order)
    {
        float xx = q.X * q.X,
            yy = q.Y * q.Y,
            zz = q.Z * q.Z,
            ww = q.W * q.W;
        float a = q.X * q.Y * 2,
            b = q.Y * q.Z * 2,
            c = q.Z * q.X * 2,
            d = q.X * q.W * 2,
            e = q.Y * q.W * 2,
            f = q.Z * q.W * 2;
        var xLocked = Atan((f * c + a * e) * 2, f * f - a * a + (e * e - c * c));
        var yLocked = Atan((f * b + a * d) * 2, f * f - a * a + (d * d - b * b));
        var zLocked = Atan((e * b + c * d) * 2, e * e - c * c + (d * d - b * b));
        return order switch
        {
            RotationOrder.XYZ => Locked(c - e, out var middle)
                ? new(xLocked, -middle, 0)
                : new(Atan(b + d, zz + ww - yy - xx), -middle, Atan(a + f, xx + ww - yy - zz)),
            RotationOrder.XZY => Locked(a + f, out var middle)
                ? new(xLocked, 0, middle)
                : new(Atan(d - b, yy + ww - zz - xx), Atan(e - c, xx + ww - yy - zz), middle),
            RotationOrder.YXZ => Locked(b + d, out var middle)
                ? new(middle, yLocked, 0)
                : new(middle, Atan(e - c, zz + ww - xx - yy), Atan(f - a, yy + ww - zz - xx)),
            RotationOrder.YZX => Locked(a - f, out var middle)
                ? new(0, yLocked, -middle)
                : new(Atan(b + d, yy + ww - xx - zz), Atan(c + e, xx + ww - zz - yy), -middle),
            RotationOrder.ZXY => Locked(b - d, out var middle)
                ? new(-middle, 0, zLocked)
                : new(-middle, Atan(c + e, zz + ww - xx - yy), Atan(a + f, yy + ww - xx - zz)),
            RotationOrder.ZYX => Locked(c + e, out var middle)
                ? new(0, middle, zLocked)
                : new(Atan(d - b, zz + ww - yy - xx), middle, Atan(f - a, xx + ww - yy - zz)),
            _ => default,
        };

        static float Atan(float y, float x) => (float)Math.Atan2(y, x) * Euler.ToDegrees;

        static bool Locked(float sine, out float middle)
        {
            middle = (float)Math.Asin(MathU.Clamp(sine, -1, 1)) * Euler.ToDegrees;
            return !(sine * sine < GimbalLock);
        }
    }

    /// <summary>Converts three angles that are listed in the order of their application back to the order X, Y,
    /// Z.</summary>
    public static Vector3 EulerReorderBack(Vector3 euler, RotationOrder order) =>
        order switch
        {
            RotationOrder.XZY => new(euler.X, euler.Z, euler.Y),
            RotationOrder.YXZ => new(euler.Y, euler.X, euler.Z),
            RotationOrder.YZX => new(euler.Z, euler.X, euler.Y),
            RotationOrder.ZXY => new(euler.Y, euler.Z, euler.X),
            RotationOrder.ZYX => new(euler.Z, euler.Y, euler.X),
            _ => euler,
        };
}
