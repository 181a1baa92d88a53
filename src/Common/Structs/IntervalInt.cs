namespace Pexa.Common.Structs;

/// <summary>A closed range of integers. The bounds can be given in any order.</summary>
public readonly struct IntervalInt(int a, int b) : IEquatable<IntervalInt>
{
    public readonly int Min = Math.Min(a, b);
    public readonly int Max = Math.Max(a, b);

    /// <summary>Returns a random number from the lower bound up to, but not including, the upper. The caller provides
    /// the generator, so that a replayed tick can get the same number.</summary>
    public int Random(Random generator) => Min == Max ? Min : generator.Next(Min, Max);

    public bool SoftContains(float value) => ((Interval)this).SoftContains(value);

    public bool StrictContains(float value) => ((Interval)this).StrictContains(value);

    public bool ConfContains(float value, bool excludeMin, bool excludeMax) =>
        ((Interval)this).ConfContains(value, excludeMin, excludeMax);

    public int Clamp(int value) => Math.Max(Min, Math.Min(Max, value));

    public int Clamp(float value) => Clamp(value.RoundToInt());

    public int Clamp(double value) => Clamp(Math.Round(value, MidpointRounding.ToEven).TruncToInt());

    public bool Equals(IntervalInt other) => Min == other.Min && Max == other.Max;

    public override bool Equals(object? other) => other is IntervalInt interval && Equals(interval);

    public override int GetHashCode() => HashCode.Combine(Min, Max);

    public override string ToString() => $"{Min} ::: {Max}";

    public static bool operator ==(IntervalInt a, IntervalInt b) => a.Equals(b);

    public static bool operator !=(IntervalInt a, IntervalInt b) => !a.Equals(b);

    public static implicit operator IntervalInt((int A, int B) bounds) => new(bounds.A, bounds.B);

    public static explicit operator Interval(IntervalInt range) => new((float)range.Min, range.Max);
}
