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

    public int Version = -1;
    public int Number;
    public long LastUsed;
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
        var spare = Math.Max(0, int.Log2(Math.Max(texture.Width, texture.Height) / SmallestSide));
        Gl.TexParameteri(Gl.Texture2D, Gl.BaseLevel, Math.Clamp(skippedMips, 0, spare));
    }

    /// <summary>Uploads only the rows that have changed, in all sizes.</summary>
    void Upload(Atlas atlas)
    {
        var (format, channels) = atlas.Channels == 1 ? (Gl.R8, Gl.Red) : (Gl.Rgba8, Gl.Rgba);
        var levels = atlas.Channels == 1 ? 0 : AtlasLevels;
        var (from, to) = id == 0 ? (0, atlas.Height) : atlas.Changed;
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

        // A row of the smallest level stands for that many rows of the largest.
        var step = 1 << levels;
        from = from / step * step;
        to = Math.Min(atlas.Height, (to + step - 1) / step * step);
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
        const int channels = 4;
        var row = width * channels;
        var half = new byte[pixels.Length / 4];
        for (var y = 0; y < pixels.Length / row / 2; y++)
        {
            var upper = pixels.Slice(y * 2 * row, row);
            var lower = pixels.Slice((y * 2 + 1) * row, row);
            var target = half.AsSpan(y * row / 2, row / 2);
            for (var i = 0; i < target.Length; i++)
            {
                var left = i / channels * channels * 2 + i % channels;
                var sum = upper[left] + upper[left + channels] + lower[left] + lower[left + channels];
                target[i] = (byte)((sum + 2) / 4);
            }
        }
        return half;
    }

    public Surface Surface => surface ?? throw new InvalidOperationException("Only a RenderTexture can be drawn into.");

    public void Dispose()
    {
        surface?.Dispose();
        Gl.Delete(Gl.DeleteTextures, ref id);
    }
}
