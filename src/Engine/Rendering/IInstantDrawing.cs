namespace Engine.Rendering;

/// <summary>Draws at once, between frames. Each method returns when the picture is done.</summary>
public interface IInstantDrawing
{
    /// <summary>True where somebody plays, so that no frame may take long. Elsewhere only few frames are drawn, and each
    /// has to come out the same.</summary>
    bool IsLive { get; }

    /// <summary>Draws what a camera sees now.</summary>
    void Render(RenderScene scene, Camera camera, RenderTexture target);

    /// <summary>Draws what the window shows now, without one of its canvases if given.</summary>
    void Capture(RenderScene scene, RenderTexture target, CanvasPicture? without = null);

    /// <summary>Blurs a texture into a target, which may be the same texture.</summary>
    /// <param name="downsample">How many times the picture is halved in between, which is faster and softer.</param>
    /// <param name="size">How far a single iteration blurs, in pixels.</param>
    void Blur(Texture source, RenderTexture target, int downsample = 1, float size = 3, int iterations = 2);

    /// <summary>Compiles the usual programs of a shader of <see cref="Shaders"/> now, so that its first use doesn't
    /// delay a frame. Returns how many there are.</summary>
    int WarmUp(string shader);
}
