using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>A texture in the memory of the driver. For a <see cref="RenderTexture"/> it also has the surface that
/// cameras draw into.</summary>
sealed unsafe class GpuTexture : IDisposable
{
    /// <summary>Textures don't become smaller than this when mips are skipped.</summary>
    const int SmallestSide = 32;

    /// <summary>How often the atlas of sprites is halved for sprites that are shown smaller than they are.</summary>
    const int AtlasLevels = 5;

    uint id;
    Surface? surface;

    /// <summary>How many of the largest versions can be left out.</summary>
    int spareMips;

    public int Version = -1;
    public int Number;
    public long LastUsed;

    /// <summary>Whether the texture was uploaded before it is shown for the first time.</summary>
    public bool IsAwaited;
    public long LastDrawnInto;

    public uint Id => surface?.Color ?? id;

    public void Upload(Texture texture, int skippedMips)
    {
        if (texture is RenderTexture drawn)
        {
            // The texture may be needed while something else is being drawn, so the bound framebuffer is restored.
            int bound;
            Gl.GetIntegerv(Gl.BoundFramebuffer, &bound);
            surface?.Dispose();
            surface = new Surface(
                texture.Width,
                texture.Height,
                drawn.DepthBits > 0,
                drawn.Samples,
                withMips: drawn.IsDrawnOnce
            );
            Gl.BindFramebuffer(Gl.Framebuffer, (uint)bound);
            return;
        }
        if (texture is Atlas atlas)
        {
            Upload(atlas);
            return;
        }
        if (id == 0)
            id = Gl.Make(Gl.GenTextures);
        Gl.BindTexture(Gl.Texture2D, id);
        Gl.PixelStorei(Gl.UnpackAlignment, 1);
        var sharp = texture.Filter == TextureFilter.Sharp;
        var hasMips = texture.HasMips && !sharp;
        if (hasMips)
            Surface.AnnounceMips(texture.Width, texture.Height);
        fixed (byte* pixels = texture.Pixels)
            Gl.TexImage2D(
                Gl.Texture2D,
                0,
                (int)Gl.Rgba8,
                texture.Width,
                texture.Height,
                0,
                Gl.Rgba,
                Gl.UnsignedByte,
                pixels
            );
        Gl.TexParameteri(
            Gl.Texture2D,
            Gl.MinFilter,
            sharp ? Gl.Nearest
                : hasMips ? Gl.LinearMipmapLinear
                : Gl.Linear
        );
        Gl.TexParameteri(Gl.Texture2D, Gl.MagFilter, sharp ? Gl.Nearest : Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapS, texture.Repeats ? Gl.Repeat : Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapT, texture.Repeats ? Gl.Repeat : Gl.ClampToEdge);
        if (!hasMips)
            return;
        Gl.TexParameteri(Gl.Texture2D, Gl.BaseLevel, 0);
        Gl.GenerateMipmap(Gl.Texture2D);
        spareMips = Math.Max(0, int.Log2(Math.Max(texture.Width, texture.Height) / SmallestSide));
        SkipMips(skippedMips);
    }

    /// <summary>Leaves out so many of the largest versions. They stay in memory, so this takes no time.</summary>
    public void SkipMips(int count)
    {
        if (spareMips == 0)
            return;
        Gl.BindTexture(Gl.Texture2D, id);
        Gl.TexParameteri(Gl.Texture2D, Gl.BaseLevel, Math.Clamp(count, 0, spareMips));
    }

    /// <summary>Uploads only the rows that have changed, in all sizes. Rows that hold no pictures yet are never sent, and
    /// nothing shows them.</summary>
    void Upload(Atlas atlas)
    {
        var (format, channels) = atlas.Channels == 1 ? (Gl.R8, Gl.Red) : (Gl.Rgba8, Gl.Rgba);
        var levels = atlas.Channels == 1 ? 0 : AtlasLevels;
        var (from, to) = id == 0 ? (0, atlas.UsedRows) : atlas.Changed;
        if (id == 0)
        {
            id = Surface.NewTexture(format, channels, Gl.UnsignedByte, atlas.Width, atlas.Height, Gl.Linear);
            for (var level = 1; level <= levels; level++)
                Gl.TexImage2D(
                    Gl.Texture2D,
                    level,
                    (int)format,
                    atlas.Width >> level,
                    atlas.Height >> level,
                    0,
                    channels,
                    Gl.UnsignedByte,
                    null
                );
            Gl.TexParameteri(Gl.Texture2D, Gl.MaxLevel, levels);
            if (levels > 0)
                Gl.TexParameteri(Gl.Texture2D, Gl.MinFilter, Gl.LinearMipmapLinear);
        }
        Gl.BindTexture(Gl.Texture2D, id);
        Gl.PixelStorei(Gl.UnpackAlignment, 1);
        atlas.ForgetChanges();
        if (to <= from)
            return;

        // A row of the smallest level stands for that many rows of the largest. One more is sent, because the edge of a
        // picture is mixed with the row beside it.
        var step = 1 << levels;
        from = from / step * step;
        to = Math.Min(atlas.Height, (to + step - 1) / step * step + step);
        var width = atlas.Width;
        var rows = atlas.Pixels.AsSpan(from * width * atlas.Channels, (to - from) * width * atlas.Channels);
        for (var level = 0; level <= levels; level++)
        {
            if (level > 0)
            {
                rows = Halve(rows, width);
                width /= 2;
            }
            fixed (byte* start = rows)
                Gl.TexSubImage2D(
                    Gl.Texture2D,
                    level,
                    0,
                    from >> level,
                    width,
                    (to - from) >> level,
                    channels,
                    Gl.UnsignedByte,
                    start
                );
        }
    }

    /// <summary>Makes a picture half as wide and high. The driver could do so too, but only for the whole atlas:
    /// without a graphics card, each new icon would hold up its frame for that.</summary>
    static Span<byte> Halve(ReadOnlySpan<byte> pixels, int width)
    {
        var half = new byte[pixels.Length / 4];
        var from = MemoryMarshal.Cast<byte, uint>(pixels);
        var to = MemoryMarshal.Cast<byte, uint>(half.AsSpan());
        for (var y = 0; y < from.Length / width / 2; y++)
        {
            var upper = from.Slice(y * 2 * width, width);
            var lower = from.Slice((y * 2 + 1) * width, width);
            var target = to.Slice(y * width / 2, width / 2);
            for (var x = 0; x < target.Length; x++)
                target[x] = Average(upper[x * 2], upper[x * 2 + 1], lower[x * 2], lower[x * 2 + 1]);
        }
        return half;
    }

    /// <summary>The rounded average of four colours. Two of the channels are added at once, as there is a free byte
    /// above each.</summary>
    static uint Average(uint a, uint b, uint c, uint d)
    {
        const uint everySecond = 0x00FF00FF;
        const uint rounding = 0x00020002;
        var even = (a & everySecond) + (b & everySecond) + (c & everySecond) + (d & everySecond) + rounding;
        var odd =
            (a >> 8 & everySecond)
            + (b >> 8 & everySecond)
            + (c >> 8 & everySecond)
            + (d >> 8 & everySecond)
            + rounding;
        return even >> 2 & everySecond | (odd >> 2 & everySecond) << 8;
    }

    public Surface Surface => surface ?? throw new InvalidOperationException("Only a RenderTexture can be drawn into.");

    public void Dispose()
    {
        surface?.Dispose();
        Gl.Delete(Gl.DeleteTextures, ref id);
    }
}
