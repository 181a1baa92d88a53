/*
 * Holds two bounds that the constructors keep in order, and offers tests, clamping and
 * interpolation on them. Every constructor and the tuple conversion end in the check of the float
 * constructor, so reversed bounds throw, while equal bounds make a range of one value.
 */
namespace Pexa.Common.Structs;

/// <summary>A closed range of floats. Two ranges are equal if their bounds are nearly equal.</summary>
public readonly struct Interval : IEquatable<Interval>
{
    const float Epsilon = 1.1920929e-7f;

    public readonly float Min;
    public readonly float Max;

    public Interval(float value)
        : this(value, value) { }

    /// <summary>
    /// The cast selects the float constructor; with two ints, the call would mean this one again.
    /// </summary>
    public Interval(int min, int max)
        : this((float)min, max) { }

    public Interval(float min, float max)
    {
        if (min > max)
            throw new ArgumentException("Incorrectly specified interval boundaries!");
        Min = min;
        Max = max;
    }

    public bool SoftContains(float value) => Min <= value && value <= Max;

    public bool StrictContains(float value) => Min < value && value < Max;

    /// <summary>
    /// For 2 to 5 with only excludeMin set, 2 is outside and 5 is inside.
    /// </summary>
    public bool ConfContains(float value, bool excludeMin, bool excludeMax) =>
        (excludeMin ? value > Min : value >= Min) && (excludeMax ? value < Max : value <= Max);

    public float Clamp(float value) =>
        value > Max ? Max
        : value < Min ? Min
        : value;

    public float Clamp(int value) => Clamp((float)value);

    public float Clamp(double value) => Clamp((float)value);

    public float Lerp(float t) => Min + (Max - Min) * t;

    /// <summary>
    /// Takes the share as x of full, without clamping: for 10 to 20, 3 of 4 gives 17.5 and 5 of 4
    /// gives 22.5.
    /// </summary>
    public float Lerp(float x, float full) => Min + x / full * (Max - Min);

    public bool Equals(Interval other) => MathF.Abs(Min - other.Min) < Epsilon && MathF.Abs(Max - other.Max) < Epsilon;

    public override bool Equals(object? other) => other is Interval interval && Equals(interval);

    public override int GetHashCode() => HashCode.Combine(Min, Max);

    public override string ToString() => $"{Min} ::: {Max}";

    public static bool operator ==(Interval a, Interval b) => a.Equals(b);

    public static bool operator !=(Interval a, Interval b) => !a.Equals(b);

    public static implicit operator Interval((float Min, float Max) bounds) => new(bounds.Min, bounds.Max);
}
