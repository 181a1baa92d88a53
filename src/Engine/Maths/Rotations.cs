using System.Numerics;

namespace Engine.Maths;

public static class Rotations
{
    /// <summary>The rotation that looks along a direction with its head up. Not a number when the direction is zero or
    /// runs along <paramref name="up"/>; <see cref="LookOrIdentity"/> guards against that.</summary>
    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
        var right = Vector3.Normalize(Vector3.Cross(up, forward));
        return FromAxes(right, Vector3.Cross(forward, right), forward);
    }

    /// <inheritdoc cref="Look"/>
    public static Quaternion Look(Vector3 forward) => Look(forward, Vector3.UnitY);

    /// <summary>The same for a direction of any length; no turn at all where it is not defined.</summary>
    public static Quaternion LookOrIdentity(Vector3 forward, Vector3 up)
    {
        forward = forward.NormalizeOrZero();
        var right = Vector3.Cross(up.NormalizeOrZero(), forward);
        if (!(right.LengthSquared() > 1e-12f)) return Quaternion.Identity;
        right = Vector3.Normalize(right);
        return FromAxes(right, Vector3.Cross(forward, right), forward);
    }

    /// <summary>The rotation that turns X, Y and Z onto three axes.</summary>
    public static Quaternion FromAxes(Vector3 x, Vector3 y, Vector3 z) => Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
        x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1)));

    /// <summary>Part of the way from one rotation to another, the shorter way round. Not clamped.</summary>
    public static Quaternion Slerp(Quaternion from, Quaternion to, float t)
    {
        var cosine = Quaternion.Dot(from, to);
        if (cosine < 0) (to, cosine) = (-to, -cosine);
        if (cosine >= 0.9995f) return Quaternion.Normalize(from * (1 - t) + to * t);
        var angle = (float)Math.Acos(cosine);
        var scale = 1 / MathF.Sqrt(1 - cosine * cosine);
        return from * ((float)Math.Sin(angle * (1 - t)) * scale) + to * ((float)Math.Sin(angle * t) * scale);
    }

    public static Vector3 Forward(this Quaternion rotation) => Vector3.Transform(Vector3.UnitZ, rotation);
    public static Vector3 Up(this Quaternion rotation) => Vector3.Transform(Vector3.UnitY, rotation);
    public static Vector3 Right(this Quaternion rotation) => Vector3.Transform(Vector3.UnitX, rotation);
}
