/*
 * Tests and changes bits in byte and int variables and converts numbers to Roman numerals. The bit
 * methods for byte and int first pass the index through Within, with the width of their type, and
 * then use a shared operation on int. SetBit and UnsetBit write the result back through their ref
 * parameter.
 */
using System.Text;

namespace Kestro.Maths;

/// <summary>Reads and sets single bits, counted from the lowest, and writes Roman numerals.</summary>
public static class NumberExtensions
{
    /// <summary>
    /// The order from large to small matters to ToRoman: with 500 ahead of 900, the number 900
    /// would become DCCCC.
    /// </summary>
    static readonly (int Value, string Signs)[] Roman =
    [
        (1000, "M"),
        (900, "CM"),
        (500, "D"),
        (400, "CD"),
        (100, "C"),
        (90, "XC"),
        (50, "L"),
        (40, "XL"),
        (10, "X"),
        (9, "IX"),
        (5, "V"),
        (4, "IV"),
        (1, "I"),
    ];

    public static bool IsBitSet(this byte value, int index) => IsBitSetInternal(value, Within(8, index));

    public static bool IsBitSet(this int value, int index) => IsBitSetInternal(value, Within(32, index));

    public static void SetBit(ref byte value, int index) => value = (byte)SetBitInternal(value, Within(8, index));

    public static void SetBit(ref int value, int index) => value = SetBitInternal(value, Within(32, index));

    /// <summary>
    /// The inverted mask has the bits above the byte set, but those of the value are 0, so the cast
    /// loses nothing.
    /// </summary>
    public static void UnsetBit(ref byte value, int index) => value = (byte)UnsetBitInternal(value, Within(8, index));

    public static void UnsetBit(ref int value, int index) => value = UnsetBitInternal(value, Within(32, index));

    /// <summary>Bit operation without a check of the index, which wraps around at 32.</summary>
    public static bool IsBitSetInternal(int value, int index) => (value & 1 << index) != 0;

    /// <inheritdoc cref="IsBitSetInternal"/>
    public static int SetBitInternal(int value, int index) => value | 1 << index;

    /// <inheritdoc cref="IsBitSetInternal"/>
    public static int UnsetBitInternal(int value, int index) => value & ~(1 << index);

    /// <summary>
    /// The cast turns a negative index into a huge number, -1 into 4294967295, so one comparison
    /// rejects both ends.
    /// </summary>
    static int Within(int width, int index) =>
        (uint)index < width ? index : throw new ArgumentOutOfRangeException(nameof(index));

    /// <summary>Returns the number as a Roman numeral; empty for 0.</summary>
    public static string ToRoman(this int number)
    {
        if (number is < 0 or > 3999)
            throw new ArgumentOutOfRangeException("insert value betwheen 1 and 3999");
        var text = new StringBuilder();
        // Takes the largest value that still fits as often as possible: 1994 gives M, CM, XC and
        // IV.
        foreach (var (value, signs) in Roman)
            for (; number >= value; number -= value)
                text.Append(signs);
        return text.ToString();
    }
}
