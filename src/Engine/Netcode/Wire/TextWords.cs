using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Stores a fixed string in a record: two bytes with its length, then the text as UTF-8, then zeros.</summary>
static class TextWords
{
    const int LengthBytes = 2;

    /// <summary>The capacity of a type of fixed string; 0 for other types.</summary>
    public static int CapacityOf(Type type) =>
        type == typeof(FixedString32) ? FixedString32.Capacity
        : type == typeof(FixedString64) ? FixedString64.Capacity
        : type == typeof(FixedString128) ? FixedString128.Capacity
        : type == typeof(FixedString512) ? FixedString512.Capacity
        : 0;

    public static void Capture(ref byte value, int capacity, Span<int> words)
    {
        words.Clear();
        var bytes = MemoryMarshal.AsBytes(words);
        var length = Encoding.UTF8.GetBytes(StringIn(ref value), bytes.Slice(LengthBytes, capacity));
        BinaryPrimitives.WriteUInt16LittleEndian(bytes, (ushort)length);
    }

    /// <summary>Reads a text from a record. It only creates a new string if the text has changed.</summary>
    public static void Apply(ReadOnlySpan<int> words, ref byte value, int capacity)
    {
        Span<char> letters = stackalloc char[capacity];
        letters = letters[..Encoding.UTF8.GetChars(TextOf(words), letters)];
        if (!letters.SequenceEqual(StringIn(ref value)))
            StringIn(ref value) = FixedText.Cut(new string(letters), capacity);
    }

    public static void WriteDelta(BitWriter writer, ReadOnlySpan<int> words, ReadOnlySpan<int> baseline)
    {
        var text = TextOf(words);
        var old = TextOf(baseline);
        writer.Delta(text.Length, old.Length);
        for (var i = 0; i < text.Length; i++)
            if (i < old.Length)
                writer.Delta(text[i], old[i]);
            else
                writer.Packed(text[i]);
    }

    /// <summary>Reads a text. An impossible length gives an empty text.</summary>
    public static void ReadDelta(
        ref BitReader reader,
        scoped Span<int> words,
        scoped ReadOnlySpan<int> baseline,
        int capacity
    )
    {
        var old = TextOf(baseline);
        var length = reader.Delta(old.Length);
        var text = Start(words, (uint)length <= capacity ? length : 0);
        for (var i = 0; i < text.Length; i++)
            text[i] = i < old.Length ? (byte)reader.Delta(old[i]) : (byte)reader.Packed();
    }

    public static void WritePlain(BitWriter writer, ReadOnlySpan<int> words)
    {
        var text = TextOf(words);
        writer.Bits((uint)text.Length, 16);
        foreach (var part in text)
            writer.Bits(part, 8);
    }

    public static void ReadPlain(ref BitReader reader, scoped Span<int> words, int capacity)
    {
        var length = (int)reader.Bits(16);
        if (length > capacity)
            reader.Fail();
        foreach (ref var part in Start(words, reader.HasFailed ? 0 : length))
            part = (byte)reader.Bits(8);
    }

    static Span<byte> Start(Span<int> words, int length)
    {
        words.Clear();
        var bytes = MemoryMarshal.AsBytes(words);
        BinaryPrimitives.WriteUInt16LittleEndian(bytes, (ushort)length);
        return bytes.Slice(LengthBytes, length);
    }

    static ReadOnlySpan<byte> TextOf(ReadOnlySpan<int> words)
    {
        var bytes = MemoryMarshal.AsBytes(words);
        return bytes.Slice(LengthBytes, BinaryPrimitives.ReadUInt16LittleEndian(bytes));
    }

    /// <summary>Fixed strings of all sizes have a string as their only field, which this returns.</summary>
    static ref string? StringIn(ref byte value) => ref Unsafe.As<byte, string?>(ref value);
}
