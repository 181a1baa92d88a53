using System.Numerics;

namespace Engine.Maths;

/// <summary>Rotations that keep characters and cameras upright. Angles are in degrees; yaw turns from +Z to +X.</summary>
public static class Rotations
{
    const float ToDegrees = 57.29578f, ToRadians = 0.017453292f;

    /// <summary>Turn about the vertical.</summary>
    public static Quaternion AboutUp(float degrees)
    {
        var half = degrees * ToRadians * 0.5f;
        return new Quaternion(0, MathF.Sin(half), 0, MathF.Cos(half));
    }

    /// <summary>Looks along a direction, as upright as that allows. Where there is no direction nothing turns: the
    /// result is <paramref name="otherwise"/>.</summary>
    public static Quaternion Look(Vector3 direction, Quaternion otherwise)
    {
        var forward = direction.NormalizeOrZero();
        if (!(forward.LengthSquared() > 0.5f)) return otherwise;
        var right = new Vector3(forward.Z, 0, -forward.X);
        right = right.LengthSquared() > 1e-12f ? Vector3.Normalize(right) : Vector3.UnitX;
        var up = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1));
    }

    /// <inheritdoc cref="Look(Vector3, Quaternion)"/>
    public static Quaternion Look(Vector3 direction) => Look(direction, Quaternion.Identity);

    public static Vector3 Forward(this Quaternion rotation) => Vector3.Transform(Vector3.UnitZ, rotation);

    /// <summary>Where the rotation looks, seen from above; from −180 to 180.</summary>
    public static float Yaw(this Quaternion rotation)
    {
        var forward = rotation.Forward();
        return MathF.Atan2(forward.X, forward.Z) * ToDegrees;
    }

    /// <summary>The same angle from 0 to below 360.</summary>
    public static float Positive(float degrees)
    {
        var turned = degrees % 360;
        return turned < 0 ? turned + 360 is var up && up < 360 ? up : 0 : turned;
    }

    public static Vector3 Horizontal(this Vector3 vector) => vector with { Y = 0 };
}
