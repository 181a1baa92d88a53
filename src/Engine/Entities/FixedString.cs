/*
 * Wraps strings in value types that hold a limited number of UTF-8 bytes. Each wrapper passes its
 * text through the shared cutting method once, on construction, and keeps the result in a readonly
 * field, so the limit holds from then on. Equality, hashing and printing work on the cut text. The
 * wrappers differ only in their capacity, so a change to the behaviour of one belongs in the
 * others too.
 */
using System.Text;

namespace Engine.Entities;

/// <summary>Cuts texts to a number of UTF-8 bytes, after the last whole character that fits. The <c>FixedString</c>
/// types are limited in this way; they are compared by their characters.</summary>
static class FixedText
{
    public static string Cut(string? text, int capacity)
    {
        if (string.IsNullOrEmpty(text))
            return "";
        // A UTF-16 unit needs at most 3 bytes in UTF-8 (a surrogate pair needs 4 for its two
        // units), so short texts pass without being counted: with a capacity of 29, up to 9 units.
        if (text.Length * 3 <= capacity || Encoding.UTF8.GetByteCount(text) <= capacity)
            return text;
        var bytes = 0;
        var length = 0;
        // Going by runes keeps surrogate pairs whole. A lone surrogate counts as the 3-byte
        // replacement character but still as one unit, so the length stays in step with the text.
        foreach (var rune in text.EnumerateRunes())
        {
            // With a capacity of 29, 28 ASCII letters followed by a 2-byte letter reach 30, so the
            // cut falls after the 28 letters.
            if ((bytes += rune.Utf8SequenceLength) > capacity)
                break;
            length += rune.Utf16SequenceLength;
        }
        return text[..length];
    }
}

public readonly struct FixedString32(string? text) : IEquatable<FixedString32>
{
    public const int Capacity = 29;
    /// <summary>
    /// In this initializer the name means the constructor's parameter, but in the members it means
    /// this field, which holds the cut text.
    /// </summary>
    readonly string? text = FixedText.Cut(text, Capacity);

    /// <summary>
    /// A default value never ran the constructor and holds null; this makes it equal to one built
    /// from an empty text.
    /// </summary>
    public string Text => text ?? "";
    public bool IsEmpty => Text.Length == 0;

    public bool Equals(FixedString32 other) => Text == other.Text;

    public override bool Equals(object? other) => other is FixedString32 same && Equals(same);

    /// <summary>
    /// String hashes differ between processes, so don't save, send or order by them.
    /// </summary>
    public override int GetHashCode() => Text.GetHashCode();

    public override string ToString() => Text;

    public static implicit operator FixedString32(string? text) => new(text);

    /// <summary>
    /// A string operand is converted first, and therefore cut, before it is compared.
    /// </summary>
    public static bool operator ==(FixedString32 a, FixedString32 b) => a.Equals(b);

    public static bool operator !=(FixedString32 a, FixedString32 b) => !a.Equals(b);
}

public readonly struct FixedString64(string? text) : IEquatable<FixedString64>
{
    /// <summary>
    /// Counts bytes, not characters: 20 characters of 3 bytes fit, 21 don't.
    /// </summary>
    public const int Capacity = 61;
    readonly string? text = FixedText.Cut(text, Capacity);

    public string Text => text ?? "";
    public bool IsEmpty => Text.Length == 0;

    public bool Equals(FixedString64 other) => Text == other.Text;

    public override bool Equals(object? other) => other is FixedString64 same && Equals(same);

    public override int GetHashCode() => Text.GetHashCode();

    public override string ToString() => Text;

    public static implicit operator FixedString64(string? text) => new(text);

    public static bool operator ==(FixedString64 a, FixedString64 b) => a.Equals(b);

    public static bool operator !=(FixedString64 a, FixedString64 b) => !a.Equals(b);
}

public readonly struct FixedString128(string? text) : IEquatable<FixedString128>
{
    public const int Capacity = 125;
    readonly string? text = FixedText.Cut(text, Capacity);

    public string Text => text ?? "";
    public bool IsEmpty => Text.Length == 0;

    /// <summary>
    /// Texts that differ only beyond the cut are equal.
    /// </summary>
    public bool Equals(FixedString128 other) => Text == other.Text;

    public override bool Equals(object? other) => other is FixedString128 same && Equals(same);

    public override int GetHashCode() => Text.GetHashCode();

    public override string ToString() => Text;

    public static implicit operator FixedString128(string? text) => new(text);

    public static bool operator ==(FixedString128 a, FixedString128 b) => a.Equals(b);

    public static bool operator !=(FixedString128 a, FixedString128 b) => !a.Equals(b);
}

public readonly struct FixedString512(string? text) : IEquatable<FixedString512>
{
    public const int Capacity = 509;
    readonly string? text = FixedText.Cut(text, Capacity);

    public string Text => text ?? "";
    public bool IsEmpty => Text.Length == 0;

    public bool Equals(FixedString512 other) => Text == other.Text;

    public override bool Equals(object? other) => other is FixedString512 same && Equals(same);

    public override int GetHashCode() => Text.GetHashCode();

    public override string ToString() => Text;

    /// <summary>
    /// Shortens long texts silently, and turns null into the empty text.
    /// </summary>
    public static implicit operator FixedString512(string? text) => new(text);

    public static bool operator ==(FixedString512 a, FixedString512 b) => a.Equals(b);

    public static bool operator !=(FixedString512 a, FixedString512 b) => !a.Equals(b);
}

public readonly struct FixedString4096(string? text) : IEquatable<FixedString4096>
{
    public const int Capacity = 4093;
    readonly string? text = FixedText.Cut(text, Capacity);

    public string Text => text ?? "";
    public bool IsEmpty => Text.Length == 0;

    public bool Equals(FixedString4096 other) => Text == other.Text;

    public override bool Equals(object? other) => other is FixedString4096 same && Equals(same);

    public override int GetHashCode() => Text.GetHashCode();

    public override string ToString() => Text;

    public static implicit operator FixedString4096(string? text) => new(text);

    public static bool operator ==(FixedString4096 a, FixedString4096 b) => a.Equals(b);

    public static bool operator !=(FixedString4096 a, FixedString4096 b) => !a.Equals(b);
}
