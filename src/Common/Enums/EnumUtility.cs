using System.Runtime.CompilerServices;

namespace Pexa.Common.Enums;

public static class EnumUtility
{
    /// <summary>Returns a mask with the bits of the values. Values of 32 and above wrap around.</summary>
    public static int GetFlag<T>(T a, T b)
        where T : unmanaged, Enum => Bit(a) | Bit(b);

    public static int GetFlag<T>(T a, T b, T c)
        where T : unmanaged, Enum => Bit(a) | Bit(b) | Bit(c);

    public static int GetFlag<T>(T a, T b, T c, T d)
        where T : unmanaged, Enum => Bit(a) | Bit(b) | Bit(c) | Bit(d);

    public static int GetFlag<T>(T a, T b, T c, T d, T e)
        where T : unmanaged, Enum => GetFlag(a, b, c, d) | Bit(e);

    public static int GetFlag<T>(T a, T b, T c, T d, T e, T f)
        where T : unmanaged, Enum => GetFlag(a, b, c, d) | GetFlag(e, f);

    // The shift only uses the low five bits, so reading the low byte is enough for an enum of any size.
    static int Bit<T>(T value)
        where T : unmanaged, Enum => 1 << Unsafe.As<T, byte>(ref value);
}
