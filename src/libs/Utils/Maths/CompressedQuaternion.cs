using System.Numerics;

namespace Kestro.Maths;

/// <summary>A rotation in six bytes. Its largest component follows from the other three, which take 15 bits each:
/// <c>0iiaaaaaaaaaaaaa aabbbbbbbbbbbbbb bccccccccccccccc</c>, where i says which one is missing.</summary>
public readonly record struct CompressedQuaternion(ushort V0, ushort V1, ushort V2)
{
    const int MAX_VALUE_ELEM = 32767;
    static readonly float _maxValue = MathF.Sqrt(2),
        _maxValueShift = MathF.Sqrt(0.5f);

    /// <param name="q">Of length one.</param>
    public CompressedQuaternion(Quaternion q)
        : this(Pack(q)) { }

    CompressedQuaternion(ulong bits)
        : this((ushort)(bits >> 32), (ushort)(bits >> 16), (ushort)bits) { }

    public static int GetSizeBytes() => 6;

    static ulong Pack(Quaternion q)
    {
        var missing = (ulong)ExcludeMaxComponent(q, out var first, out var second, out var third);
        return missing << 45 | Code(first) << 30 | Code(second) << 15 | Code(third);
    }

    static ulong Code(float value) =>
        (uint)(int)((value + _maxValueShift) * MAX_VALUE_ELEM / _maxValue) & MAX_VALUE_ELEM;

    static float Value(ulong code) => _maxValue * (code & MAX_VALUE_ELEM) / MAX_VALUE_ELEM - _maxValueShift;

    /// <summary>Which component is left out, and the others with their signs turned so that it would be
    /// positive.</summary>
    public static int ExcludeMaxComponent(
        Quaternion q,
        out float firstValue,
        out float secondValue,
        out float thirdValue
    )
    {
        var largest = 0;
        // A later component wins a tie.
        for (var i = 1; i < 4; i++)
            if (MathF.Abs(q[i]) >= MathF.Abs(q[largest]))
                largest = i;
        if (float.IsNaN(q.LengthSquared()))
            throw new InvalidOperationException("Unreachable condition");
        var sign = q[largest] >= 0 ? 1 : -1;
        firstValue = sign * q[largest == 0 ? 1 : 0];
        secondValue = sign * q[largest <= 1 ? 2 : 1];
        thirdValue = sign * q[largest <= 2 ? 3 : 2];
        return largest;
    }

    public Quaternion ToQuaternion()
    {
        var bits = (ulong)V0 << 32 | (ulong)V1 << 16 | V2;
        var a = Value(bits >> 30);
        var b = Value(bits >> 15);
        var c = Value(bits);
        // Rounding can push the three beyond length one.
        var missing = MathF.Sqrt(MathF.Max(0, 1 - a * a - b * b - c * c));
        return (bits >> 45 & 3) switch
        {
            0 => new(missing, a, b, c),
            1 => new(a, missing, b, c),
            2 => new(a, b, missing, c),
            _ => new(a, b, c, missing),
        };
    }

    public static CompressedQuaternion ReadFrom(BinaryReader r) => new(r.ReadUInt16(), r.ReadUInt16(), r.ReadUInt16());

    public void WriteTo(BinaryWriter w)
    {
        w.Write(V0);
        w.Write(V1);
        w.Write(V2);
    }

    public override int GetHashCode() => ((23 * 31 + V0) * 31 + V1) * 31 + V2;

    public override string ToString() => $"{ToQuaternion()} ({V0}, {V1}, {V2})";
}
