/*
 * Adds constants, negation, rounding and log text to the vectors of System.Numerics. The component
 * enums select what Negate flips. Vectors are passed by value, so the caller's vector stays as it
 * was and the result must be used.
 */
using System.Globalization;
using System.Numerics;

namespace Kestro.Utils;

public enum Vector2ValueType
{
    X,
    Y,
}

public enum Vector3ValueType
{
    X,
    Y,
    Z,
}

public static class Vector2Extensions
{
    public static readonly Vector2 Zero = Vector2.Zero,
        Up = new(0, 1),
        One = Vector2.One,
        Down = new(0, -1),
        Left = new(-1, 0),
        Right = new(1, 0);
    public const int Negator = -1;

    public static Vector2 Negate(this Vector2 vector) => vector * Negator;

    /// <summary>Negates the given components. A component that is given twice stays unchanged.</summary>
    public static Vector2 Negate(this Vector2 vector, params ReadOnlySpan<Vector2ValueType> components)
    {
        // An empty span changes nothing, but a call without arguments picks the overload that
        // negates the whole vector.
        foreach (var component in components)
            vector[(int)component] *= Negator;
        return vector;
    }
}

public static class Vector3Extensions
{
    public static readonly Vector3 Zero = Vector3.Zero,
        Up = new(0, 1, 0),
        One = Vector3.One,
        Back = new(0, 0, -1),
        Down = new(0, -1, 0),
        Forward = new(0, 0, 1),
        Left = new(-1, 0, 0),
        Right = new(1, 0, 0);
    public const int Negator = -1;
    public const string FloatLogPrecision = "F1";

    public static Vector3 Negate(this Vector3 vector) => vector * Negator;

    /// <summary>Negates the given components. A component that is given twice stays unchanged.</summary>
    public static Vector3 Negate(this Vector3 vector, params ReadOnlySpan<Vector3ValueType> components)
    {
        // The number of a member is the index, so Y, which is 1, turns (1, 2, 3) into (1, -2, 3).
        // A member without a matching component would make the indexer throw.
        foreach (var component in components)
            vector[(int)component] *= Negator;
        return vector;
    }

    /// <summary>
    /// The invariant culture fixes the separators: (1, 2.5, -3) becomes &lt;1.0, 2.5, -3.0&gt; on
    /// any system.
    /// </summary>
    public static string ToLog(this Vector3 vector) => vector.ToString(FloatLogPrecision, CultureInfo.InvariantCulture);

    /// <summary>Rounds the components; halves are rounded to the even digit.</summary>
    public static Vector3 Round(this Vector3 vector, int digits) =>
        new(
            (float)Math.Round((double)vector.X, digits),
            (float)Math.Round((double)vector.Y, digits),
            (float)Math.Round((double)vector.Z, digits)
        );
}
