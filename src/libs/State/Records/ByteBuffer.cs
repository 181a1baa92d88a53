using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Kestro.Records;

/// <summary>Memory behind the views of records. Every access is checked against its length. Values have the byte order
/// of the machine, and never leave the process.</summary>
public sealed class ByteBuffer
{
    readonly byte[] _bytes;

    public ByteBuffer(int length) => _bytes = new byte[length];

    ByteBuffer(byte[] bytes) => _bytes = bytes;

    public int Length => _bytes.Length;

    public Span<byte> Slice(int position, int length) => _bytes.AsSpan(position, length);

    public ref T At<T>(int position)
        where T : unmanaged => ref MemoryMarshal.AsRef<T>(Slice(position, Unsafe.SizeOf<T>()));

    public ByteBuffer Clone()
    {
        var copy = GC.AllocateUninitializedArray<byte>(Length);
        _bytes.CopyTo(copy, 0);
        return new ByteBuffer(copy);
    }

    /// <summary>Compares two ranges. Returns false if one of them lies outside of its buffer.</summary>
    public bool SegmentsEquals(int offset, ByteBuffer? other, int otherOffset, int length)
    {
        if (other == null || !Holds(offset, length) || !other.Holds(otherOffset, length))
            return false;
        return Slice(offset, length).SequenceEqual(other.Slice(otherOffset, length));
    }

    public void CopyTo(int offset, ByteBuffer other, int otherOffset, int length)
    {
        if (!Holds(offset, length))
            throw new ArgumentOutOfRangeException(nameof(offset), "Out of source bytebuffer");
        if (!other.Holds(otherOffset, length))
            throw new ArgumentOutOfRangeException(nameof(otherOffset), "Out of destination bytebuffer");
        Slice(offset, length).CopyTo(other.Slice(otherOffset, length));
    }

    bool Holds(int offset, int length) => offset >= 0 && length <= Length - offset;
}
