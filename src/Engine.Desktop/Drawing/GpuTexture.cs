using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>A texture in the memory of the driver. For a <see cref="RenderTexture"/> it also has the surface that
/// cameras draw into.</summary>
sealed unsafe class GpuTexture : IDisposable
{
    /// <summary>Textures don't become smaller than this when mips are skipped.</summary>
    const int SmallestSide = 32;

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
            surface = new Surface(texture.Width, texture.Height, drawn.DepthBits > 0, drawn.Samples);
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
        var sharp = texture.Filter == TextureFilter.Sharp;
        var hasMips = texture.HasMips && !sharp;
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

    /// <summary>Only the rows that changed.</summary>
    void Upload(Atlas atlas)
    {
        var (format, channels) = atlas.Channels == 1 ? (Gl.R8, Gl.Red) : (Gl.Rgba8, Gl.Rgba);
        var (from, to) = id == 0 ? (0, atlas.Height) : atlas.Changed;
        if (id == 0)
            id = Surface.NewTexture(format, channels, Gl.UnsignedByte, atlas.Width, atlas.Height, Gl.Linear);
        Gl.BindTexture(Gl.Texture2D, id);
        Gl.PixelStorei(Gl.UnpackAlignment, 1);
        if (to > from)
            fixed (byte* start = atlas.Pixels)
                Gl.TexSubImage2D(
                    Gl.Texture2D,
                    0,
                    0,
                    from,
                    atlas.Width,
                    to - from,
                    channels,
                    Gl.UnsignedByte,
                    start + from * atlas.Width * atlas.Channels
                );
        atlas.ForgetChanges();
        if (atlas.Channels == 1)
            return;
        Gl.TexParameteri(Gl.Texture2D, Gl.MinFilter, Gl.LinearMipmapLinear);
        Gl.GenerateMipmap(Gl.Texture2D);
    }

    public Surface Surface => surface ?? throw new InvalidOperationException("Only a RenderTexture can be drawn into.");

    public void Dispose()
    {
        surface?.Dispose();
        Gl.Delete(Gl.DeleteTextures, ref id);
    }
}
