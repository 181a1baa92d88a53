using System.Numerics;

namespace Engine.Desktop.Drawing;

/// <summary>What the drivers llvmpipe and softpipe need, which draw with the processor. They compile a shader anew for
/// each kind of texture that it reads, and take the size for a part of the kind. In the middle of a match, the picture
/// would stop for up to a second. With a graphics card all of this is off.</summary>
public static class SoftwareDriver
{
    static bool? isUsed;

    /// <summary>True if the processor draws. Set it to false to draw as with a graphics card nevertheless.</summary>
    public static bool IsUsed
    {
        get =>
            isUsed ??=
                Window.Driver.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase)
                || Window.Driver.Contains("softpipe", StringComparison.OrdinalIgnoreCase);
        set => isUsed = value;
    }

    /// <summary>Returns the width for the picture of the world. One that is smaller than the window changes its size
    /// during a match, and must never be a power of two wide: that would be another kind of texture.</summary>
    internal static int PictureWidth(int wanted, int window) =>
        IsUsed && wanted < window && BitOperations.IsPow2(wanted) ? wanted - 1 : wanted;

    /// <summary>Returns how many values of four numbers to send for shaders that need this many. A buffer is another kind
    /// of texture when its size is a power of two, or just above a multiple of 64 KB.</summary>
    internal static int BufferLength(int needed) => IsUsed ? (needed / 512 + 1) * 512 + 256 : needed;
}
