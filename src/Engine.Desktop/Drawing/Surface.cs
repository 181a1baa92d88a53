namespace Engine.Desktop.Drawing;

/// <summary>A picture that can be drawn into: colour, and perhaps depth, which shaders can read afterwards. With
/// several samples a pixel, shaders read the state of the last <see cref="Resolve"/>.</summary>
sealed unsafe class Surface : IDisposable
{
    readonly bool withDepth;
    uint frame,
        colorOnly,
        color,
        depth,
        sampled,
        sampledColor,
        sampledDepth;

    /// <param name="withMips">True if <see cref="MakeMips"/> is going to be called.</param>
    public Surface(int width, int height, bool withDepth = true, int samples = 0, bool withMips = false)
    {
        Width = width;
        Height = height;
        Samples = samples;
        color = NewTexture(Gl.Rgba8, Gl.Rgba, Gl.UnsignedByte, width, height, Gl.Linear, withMips);
        colorOnly = NewFrame(color, 0);
        Filled = Whole;
        this.withDepth = withDepth;
    }

    void MakeDepthAndSamples()
    {
        Filled = Whole;
        depth = NewTexture(Gl.Depth24, Gl.DepthComponent, Gl.UnsignedInt, Width, Height, Gl.Nearest);
        frame = NewFrame(color, depth);
        int maxSamples;
        Gl.GetIntegerv(Gl.MaxSamples, &maxSamples);
        var samples = Math.Min(Samples, maxSamples);
        if (samples < 2)
            return;
        Gl.BindFramebuffer(Gl.Framebuffer, sampled = Gl.Make(Gl.GenFramebuffers));
        (sampledColor, sampledDepth) = (Attach(Gl.ColorAttachment, Gl.Rgba8), Attach(Gl.DepthAttachment, Gl.Depth24));
        Check();

        uint Attach(uint attachment, uint format)
        {
            var buffer = Gl.Make(Gl.GenRenderbuffers);
            Gl.BindRenderbuffer(Gl.Renderbuffer, buffer);
            Gl.RenderbufferStorageMultisample(Gl.Renderbuffer, samples, format, Width, Height);
            Gl.FramebufferRenderbuffer(Gl.Framebuffer, attachment, Gl.Renderbuffer, buffer);
            return buffer;
        }
    }

    /// <summary>The number of samples that was asked for; the driver may allow fewer.</summary>
    public int Samples { get; }

    public int Width { get; }
    public int Height { get; }
    public uint Color => color;
    public uint Depth => depth;

    public PixelArea Whole => new(0, 0, Width, Height);

    /// <summary>The part that may hold something; everything else is transparent.</summary>
    public PixelArea Filled { get; set; }

    uint Frame =>
        sampled != 0 ? sampled
        : frame != 0 ? frame
        : colorOnly;

    public void Bind()
    {
        if (withDepth && depth == 0)
            MakeDepthAndSamples();
        Bind(Frame);
    }

    /// <summary>Binds the surface for drawing without a depth test, while shaders read <see cref="Depth"/>.</summary>
    public void BindToReadDepth()
    {
        Resolve(Gl.DepthBit);
        Gl.BindFramebuffer(Gl.Framebuffer, sampled != 0 ? sampled : colorOnly);
    }

    /// <summary>Binds the whole surface again after <see cref="BindToReadDepth"/>, and keeps the viewport.</summary>
    public void BindAgain() => Gl.BindFramebuffer(Gl.Framebuffer, Frame);

    public void Resolve(uint what = Gl.ColorBit | Gl.DepthBit) => Resolve(what, Whole);

    public void Resolve(uint what, PixelArea area)
    {
        if (sampled == 0)
            return;
        Gl.BindFramebuffer(Gl.ReadFramebuffer, sampled);
        Gl.BindFramebuffer(Gl.DrawFramebuffer, frame);
        var (left, bottom, right, top) = area;
        Gl.BlitFramebuffer(left, bottom, right, top, left, bottom, right, top, what, Gl.Nearest);
    }

    /// <summary>Binds only the colour, so that shaders may read the depth.</summary>
    public void BindColorOnly()
    {
        Filled = Whole;
        Bind(colorOnly);
    }

    void Bind(uint which)
    {
        Gl.BindFramebuffer(Gl.Framebuffer, which);
        Gl.Viewport(0, 0, Width, Height);
    }

    public static uint NewTexture(
        uint format,
        uint channels,
        uint type,
        int width,
        int height,
        int filter,
        bool withMips = false
    )
    {
        var id = Gl.Make(Gl.GenTextures);
        Gl.BindTexture(Gl.Texture2D, id);
        if (withMips)
            AnnounceMips(width, height);
        Gl.TexImage2D(Gl.Texture2D, 0, (int)format, width, height, 0, channels, type, null);
        Gl.TexParameteri(Gl.Texture2D, Gl.MinFilter, filter);
        Gl.TexParameteri(Gl.Texture2D, Gl.MagFilter, filter);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapS, Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapT, Gl.ClampToEdge);
        return id;
    }

    /// <summary>Tells the driver that the bound texture is going to have smaller versions. Otherwise it makes room for
    /// them only when they come: it copies the texture, and may keep the first one as well.</summary>
    public static void AnnounceMips(int width, int height) =>
        Gl.TexParameteri(Gl.Texture2D, Gl.MaxLevel, int.Log2(Math.Max(width, height)));

    public static uint NewFrame(uint color, uint depth)
    {
        var id = Gl.Make(Gl.GenFramebuffers);
        Gl.BindFramebuffer(Gl.Framebuffer, id);
        if (color != 0)
            Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.ColorAttachment, Gl.Texture2D, color, 0);
        else
        {
            Gl.DrawBuffer(0);
            Gl.ReadBuffer(0);
        }
        if (depth != 0)
            Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.DepthAttachment, Gl.Texture2D, depth, 0);
        Check();
        return id;
    }

    static void Check()
    {
        if (Gl.CheckFramebufferStatus(Gl.Framebuffer) is var status && status != Gl.FramebufferComplete)
            throw new InvalidOperationException($"The driver can't draw into a texture (state {status:x}).");
    }

    /// <summary>Frees everything but the colour, which with four samples is a tenth of the memory. <see cref="Bind()"/>
    /// creates the rest again.</summary>
    public void DropDepthAndSamples()
    {
        if (depth == 0)
            return;
        Gl.Delete(Gl.DeleteFramebuffers, ref sampled);
        Gl.Delete(Gl.DeleteRenderbuffers, ref sampledColor);
        Gl.Delete(Gl.DeleteRenderbuffers, ref sampledDepth);
        Gl.Delete(Gl.DeleteFramebuffers, ref frame);
        Gl.Delete(Gl.DeleteTextures, ref depth);
    }

    /// <summary>Makes smaller versions of the picture, so that it has no rough edges where it is shown much
    /// smaller.</summary>
    public void MakeMips()
    {
        Gl.BindTexture(Gl.Texture2D, color);
        Gl.TexParameteri(Gl.Texture2D, Gl.MinFilter, Gl.LinearMipmapLinear);
        Gl.GenerateMipmap(Gl.Texture2D);
    }

    public void Dispose()
    {
        DropDepthAndSamples();
        Gl.Delete(Gl.DeleteFramebuffers, ref colorOnly);
        Gl.Delete(Gl.DeleteTextures, ref color);
    }
}
