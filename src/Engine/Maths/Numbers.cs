using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Maths;

/// <summary>Conversions for the simulation. They give the same result on every machine, which the built-in ones don't
/// always.</summary>
public static class Numbers
{
    /// <summary>Squared lengths up to this count as zero.</summary>
    public const float SmallestNormal = 1.1754944e-38f;

    /// <summary>Rounds towards zero. Values that no int can hold, including NaN, give <see cref="int.MinValue"/>; a
    /// plain cast would give the nearest int instead.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static int TruncToInt(this float value) =>
        value is >= int.MinValue and < 2147483648f ? (int)value : int.MinValue;

    /// <inheritdoc cref="TruncToInt(float)"/>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static int TruncToInt(this double value) =>
        value is > int.MinValue - 1d and < 2147483648d ? (int)value : int.MinValue;

    /// <summary>Rounds to the nearest whole number, and halves to the even one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static int RoundToInt(this float value) => MathF.Round(value, MidpointRounding.ToEven).TruncToInt();

    /// <summary>Returns the direction of a vector, or zero if it is too short to have one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector3 NormalizeOrZero(this Vector3 vector)
    {
        var square = vector.LengthSquared();
        return square > SmallestNormal ? vector * (1f / MathF.Sqrt(square)) : Vector3.Zero;
    }

    /// <inheritdoc cref="NormalizeOrZero(Vector3)"/>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector2 NormalizeOrZero(this Vector2 vector)
    {
        var square = vector.LengthSquared();
        return square > SmallestNormal ? vector * (1f / MathF.Sqrt(square)) : Vector2.Zero;
    }
}
