using System.Collections;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Hosting;

namespace Kestro.Records;

/// <summary>Consecutive numbers in a record.</summary>
public readonly struct ScalarList<T>(int position, ByteBuffer buffer, int count) : IReadOnlyList<T>
    where T : unmanaged
{
    public int Count => count;

    public Span<T> Span => MemoryMarshal.Cast<byte, T>(buffer.Slice(position, count * Unsafe.SizeOf<T>()));

    public ref T this[int index] => ref Span[Slots.Checked(index, count)];

    T IReadOnlyList<T>.this[int index] => this[index];

    public SlotEnumerator<ScalarList<T>, T> GetEnumerator() => new(this);

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Reads lists of numbers as texts or as sets of bits.</summary>
public static class ScalarLists
{
    /// <summary>Returns the text up to the first 0, or all of it.</summary>
    public static string ToText(this ScalarList<ushort> units)
    {
        var text = MemoryMarshal.Cast<ushort, char>(units.Span);
        var end = text.IndexOf('\0');
        return new string(end < 0 ? text : text[..end]);
    }

    public static bool HasBit(this ScalarList<byte> bits, int index) => index >= 0 && index / 8 < bits.Count;

    /// <summary>Returns whether a bit is set; false for bits outside of the list.</summary>
    public static bool IsSet(this ScalarList<byte> bits, int index) =>
        bits.HasBit(index) && (bits[index / 8] & Mask(index)) != 0;

    /// <summary>Sets a bit. For a bit outside of the list, an error is logged.</summary>
    public static void Set(this ScalarList<byte> bits, int index)
    {
        if (bits.HasBit(index))
            bits[index / 8] |= Mask(index);
        else
            Log.Error($"Bit {index} lies outside a set of {bits.Count * 8} bits.");
    }

    public static void Set(this ScalarList<byte> bits, IEnumerable<int> indexes)
    {
        foreach (var index in indexes)
            bits.Set(index);
    }

    static byte Mask(int index) => (byte)(1 << (index % 8));
}
