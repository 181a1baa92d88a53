using System.Numerics;

namespace Engine.Maths;

/// <summary>The order of turns around the three fixed axes. The first letter is the first turn.</summary>
public enum RotationOrder
{
    XYZ,
    XZY,
    YXZ,
    YZX,
    ZXY,
    ZYX,
}

/// <summary>Rotations from angles around the three axes, in radians. Cameras and scene objects use <see cref="Zxy"/>:
/// roll, then pitch, then yaw.</summary>
public static class Euler
{
    public const float ToDegrees = 57.29578f;
    public const float ToRadians = 0.017453292f;

    public static Quaternion Xyz(Vector3 turns) => Z(turns) * Y(turns) * X(turns);

    public static Quaternion Xzy(Vector3 turns) => Y(turns) * Z(turns) * X(turns);

    public static Quaternion Yxz(Vector3 turns) => Z(turns) * X(turns) * Y(turns);

    public static Quaternion Yzx(Vector3 turns) => X(turns) * Z(turns) * Y(turns);

    public static Quaternion Zxy(Vector3 turns) => Y(turns) * X(turns) * Z(turns);

    public static Quaternion Zyx(Vector3 turns) => X(turns) * Y(turns) * Z(turns);

    /// <summary>A turn around the vertical axis. 0 faces along +Z, and a quarter turn along +X.</summary>
    public static Quaternion Yaw(float turn) => Y(new Vector3(0, turn, 0));

    public static Quaternion From(Vector3 turns, RotationOrder order) =>
        order switch
        {
            RotationOrder.XYZ => Xyz(turns),
            RotationOrder.XZY => Xzy(turns),
            RotationOrder.YXZ => Yxz(turns),
            RotationOrder.YZX => Yzx(turns),
            RotationOrder.ZXY => Zxy(turns),
            RotationOrder.ZYX => Zyx(turns),
            _ => throw new ArgumentOutOfRangeException(nameof(order)),
        };

    static Quaternion X(Vector3 turns) => new((float)Math.Sin(turns.X * 0.5f), 0, 0, (float)Math.Cos(turns.X * 0.5f));

    static Quaternion Y(Vector3 turns) => new(0, (float)Math.Sin(turns.Y * 0.5f), 0, (float)Math.Cos(turns.Y * 0.5f));

    static Quaternion Z(Vector3 turns) => new(0, 0, (float)Math.Sin(turns.Z * 0.5f), (float)Math.Cos(turns.Z * 0.5f));
}
