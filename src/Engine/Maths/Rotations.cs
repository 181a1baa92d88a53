using System.Numerics;

namespace Engine.Maths;

/// <summary>Rotations that keep characters and cameras upright. Angles are in degrees unless a name says otherwise; yaw
/// turns from +Z to +X. Here and in all of the simulation, functions such as the sine are computed in double precision
/// and then rounded, so that every machine gets the same result.</summary>
public static class Rotations
{
    /// <summary>Sine and cosine of an angle in radians, the same on every machine.</summary>
    public static (float Sin, float Cos) SinCos(float radians) => ((float)Math.Sin(radians), (float)Math.Cos(radians));

    /// <summary>A turn around any axis of length 1, in radians.</summary>
    public static Quaternion About(Vector3 axis, float radians) =>
        new(axis * (float)Math.Sin(radians * 0.5f), (float)Math.Cos(radians * 0.5f));

    /// <summary>A turn around the vertical axis.</summary>
    public static Quaternion AboutUp(float degrees) => Euler.Yaw(degrees * Euler.ToRadians);

    /// <summary>The rotation that faces a direction and is as upright as that allows. If the direction is zero, the
    /// result is <paramref name="otherwise"/>.</summary>
    public static Quaternion Look(Vector3 direction, Quaternion otherwise)
    {
        var forward = direction.NormalizeOrZero();
        if (!(forward.LengthSquared() > 0.5f))
            return otherwise;
        var right = new Vector3(forward.Z, 0, -forward.X);
        right = right.LengthSquared() > 1e-12f ? Vector3.Normalize(right) : Vector3.UnitX;
        return FromAxes(right, Vector3.Cross(forward, right), forward);
    }

    /// <inheritdoc cref="Look(Vector3, Quaternion)"/>
    public static Quaternion Look(Vector3 direction) => Look(direction, Quaternion.Identity);

    /// <summary>The rotation that faces a direction, with its up axis as close to <paramref name="up"/> as possible. It
    /// is the identity if the two vectors are parallel.</summary>
    public static Quaternion Look(Vector3 direction, Vector3 up)
    {
        var forward = direction.NormalizeOrZero();
        var right = Vector3.Cross(up.NormalizeOrZero(), forward);
        if (!(right.LengthSquared() > 1e-12f))
            return Quaternion.Identity;
        right = Vector3.Normalize(right);
        return FromAxes(right, Vector3.Cross(forward, right), forward);
    }

    /// <summary>The rotation that turns the axes X, Y and Z into three unit vectors.</summary>
    public static Quaternion FromAxes(Vector3 x, Vector3 y, Vector3 z) =>
        Quaternion.CreateFromRotationMatrix(
            new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1)
        );

    /// <summary>A rotation between two others, along the shorter arc. <paramref name="t"/> is not clamped.</summary>
    public static Quaternion Slerp(Quaternion from, Quaternion to, float t)
    {
        var cosine = Quaternion.Dot(from, to);
        if (cosine < 0)
        {
            to = -to;
            cosine = -cosine;
        }
        if (cosine >= 0.9995f)
            return Quaternion.Normalize(from * (1 - t) + to * t);
        var angle = (float)Math.Acos(cosine);
        var scale = 1 / MathF.Sqrt(1 - cosine * cosine);
        return from * ((float)Math.Sin(angle * (1 - t)) * scale) + to * ((float)Math.Sin(angle * t) * scale);
    }

    public static Vector3 Right(this Quaternion rotation) => Vector3.Transform(Vector3.UnitX, rotation);

    public static Vector3 Up(this Quaternion rotation) => Vector3.Transform(Vector3.UnitY, rotation);

    public static Vector3 Forward(this Quaternion rotation) => Vector3.Transform(Vector3.UnitZ, rotation);

    /// <summary>The heading of the rotation as seen from above, from −180 to 180.</summary>
    public static float Yaw(this Quaternion rotation)
    {
        var forward = rotation.Forward();
        return (float)Math.Atan2(forward.X, forward.Z) * Euler.ToDegrees;
    }

    /// <summary>Converts an angle to the range from 0 to below 360.</summary>
    public static float Positive(float degrees)
    {
        var turned = degrees % 360;
        return turned < 0
            ? turned + 360 is var up && up < 360
                ? up
                : 0
            : turned;
    }

    public static Vector3 Horizontal(this Vector3 vector) => vector with { Y = 0 };
}
