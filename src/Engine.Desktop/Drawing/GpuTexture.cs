using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>A texture as the driver holds it; for a <see cref="RenderTexture"/> also the place to draw into.</summary>
sealed unsafe class GpuTexture : IDisposable
{
    uint id;
    Surface? surface;

    public int Version = -1;
    public int Number;
    public long LastUsed;

    public uint Id => surface?.Color ?? id;

    public void Upload(Texture texture)
    {
        if (texture is RenderTexture)
        {
            surface?.Dispose();
            surface = new Surface(texture.Width, texture.Height);
            return;
        }
        if (texture is Atlas atlas)
        {
            Upload(atlas);
            return;
        }
        if (id == 0) id = Gl.Make(Gl.GenTextures);
        Gl.BindTexture(Gl.Texture2D, id);
        Gl.PixelStorei(Gl.UnpackAlignment, 1);
        fixed (byte* pixels = texture.Pixels)
            Gl.TexImage2D(Gl.Texture2D, 0, (int)Gl.Rgba8, texture.Width, texture.Height, 0, Gl.Rgba, Gl.UnsignedByte, pixels);
        var sharp = texture.Filter == TextureFilter.Sharp;
        Gl.TexParameteri(Gl.Texture2D, Gl.MinFilter, sharp ? Gl.Nearest : Gl.LinearMipmapLinear);
        Gl.TexParameteri(Gl.Texture2D, Gl.MagFilter, sharp ? Gl.Nearest : Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapS, texture.Repeats ? Gl.Repeat : Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapT, texture.Repeats ? Gl.Repeat : Gl.ClampToEdge);
        if (!sharp) Gl.GenerateMipmap(Gl.Texture2D);
    }

    /// <summary>Only the rows that changed.</summary>
    void Upload(Atlas atlas)
    {
        var (format, channels) = atlas.Channels == 1 ? (Gl.R8, Gl.Red) : (Gl.Rgba8, Gl.Rgba);
        var (from, to) = id == 0 ? (0, atlas.Height) : atlas.Changed;
        if (id == 0) id = Surface.NewTexture(format, channels, Gl.UnsignedByte, atlas.Width, atlas.Height, Gl.Linear);
        Gl.BindTexture(Gl.Texture2D, id);
        Gl.PixelStorei(Gl.UnpackAlignment, 1);
        if (to > from)
            fixed (byte* start = atlas.Pixels)
                Gl.TexSubImage2D(Gl.Texture2D, 0, 0, from, atlas.Width, to - from, channels, Gl.UnsignedByte, start + from * atlas.Width * atlas.Channels);
        atlas.ForgetChanges();
        if (atlas.Channels == 1) return;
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

/// <summary>Something to draw into: colour, with or without depth that shaders can read afterwards.</summary>
sealed unsafe class Surface : IDisposable
{
    uint frame, flat, color, depth;

    public Surface(int width, int height, bool withDepth = true)
    {
        (Width, Height) = (width, height);
        color = NewTexture(Gl.Rgba8, Gl.Rgba, Gl.UnsignedByte, width, height, Gl.Linear);
        flat = NewFrame(color, 0);
        if (!withDepth) return;
        depth = NewTexture(Gl.Depth24, Gl.DepthComponent, Gl.UnsignedInt, width, height, Gl.Nearest);
        frame = NewFrame(color, depth);
    }

    public int Width { get; }
    public int Height { get; }
    public uint Color => color;
    public uint Depth => depth;

    public void Bind() => Bind(frame != 0 ? frame : flat);

    /// <summary>Without its depth, so that shaders may read that.</summary>
    public void BindColorOnly() => Bind(flat);

    void Bind(uint which)
    {
        Gl.BindFramebuffer(Gl.Framebuffer, which);
        Gl.Viewport(0, 0, Width, Height);
    }

    public static uint NewTexture(uint format, uint channels, uint type, int width, int height, int filter)
    {
        var id = Gl.Make(Gl.GenTextures);
        Gl.BindTexture(Gl.Texture2D, id);
        Gl.TexImage2D(Gl.Texture2D, 0, (int)format, width, height, 0, channels, type, null);
        Gl.TexParameteri(Gl.Texture2D, Gl.MinFilter, filter);
        Gl.TexParameteri(Gl.Texture2D, Gl.MagFilter, filter);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapS, Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapT, Gl.ClampToEdge);
        return id;
    }

    public static uint NewFrame(uint color, uint depth)
    {
        var id = Gl.Make(Gl.GenFramebuffers);
        Gl.BindFramebuffer(Gl.Framebuffer, id);
        if (color != 0) Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.ColorAttachment, Gl.Texture2D, color, 0);
        else
        {
            Gl.DrawBuffer(0);
            Gl.ReadBuffer(0);
        }
        if (depth != 0) Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.DepthAttachment, Gl.Texture2D, depth, 0);
        if (Gl.CheckFramebufferStatus(Gl.Framebuffer) is var status && status != Gl.FramebufferComplete)
            throw new InvalidOperationException($"The driver can't draw into a texture (state {status:x}).");
        return id;
    }

    public void Dispose()
    {
        Gl.Delete(Gl.DeleteFramebuffers, ref frame);
        Gl.Delete(Gl.DeleteFramebuffers, ref flat);
        Gl.Delete(Gl.DeleteTextures, ref color);
        Gl.Delete(Gl.DeleteTextures, ref depth);
    }
}
