using System.Numerics;

namespace Kestro.Maths;

/// <summary>Rotation in six bytes. The largest component can be computed from the other three, which take 15 bits each:
/// <c>0iiaaaaaaaaaaaaa aabbbbbbbbbbbbbb bccccccccccccccc</c>, where i is the index of the missing one.</summary>
public readonly record struct CompressedQuaternion(ushort V0, ushort V1, ushort V2)
{
    const int MAX_VALUE_ELEM = 32767;
    static readonly float _maxValue = MathF.Sqrt(2),
        _maxValueShift = MathF.Sqrt(0.5f);

    /// <param name="q">Rotation to compress; it must be normalised.</param>
    public CompressedQuaternion(Quaternion q)
        : this(Pack(q)) { }

    CompressedQuaternion(ulong bits)
        : this((ushort)(bits >> 32), (ushort)(bits >> 16), (ushort)bits) { }

    public static int GetSizeBytes() => 6;

    static ulong Pack(Quaternion q)
    {
        var missing = (ulong)ExcludeMaxComponent(q, out var first, out var second, out var third);
        return missing << 45 | Encode(first) << 30 | Encode(second) << 15 | Encode(third);
    }

    static ulong Encode(float value) =>
        (uint)(int)((value + _maxValueShift) * MAX_VALUE_ELEM / _maxValue) & MAX_VALUE_ELEM;

    static float Decode(ulong code) => _maxValue * (code & MAX_VALUE_ELEM) / MAX_VALUE_ELEM - _maxValueShift;

    /// <summary>Returns the index of the largest component and gives the other three. Their signs are chosen so that
    /// the largest is positive.</summary>
    public static int ExcludeMaxComponent(
        Quaternion q,
        out float firstValue,
        out float secondValue,
        out float thirdValue
    )
    {
        var largest = 0;
        // If components are equal, the last one is used.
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
        var a = Decode(bits >> 30);
        var b = Decode(bits >> 15);
        var c = Decode(bits);
        // Due to rounding, the three can be longer than one.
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
