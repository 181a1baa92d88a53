namespace Engine.Rendering;

/// <summary>Drawing between frames, done when the call returns.</summary>
public interface IInstantDrawing
{
    /// <summary>What a camera sees now.</summary>
    void Render(RenderScene scene, Camera camera, RenderTexture target);

    /// <summary>What the window shows now, without one of its canvases.</summary>
    void Capture(RenderScene scene, RenderTexture target, CanvasPicture? without = null);

    /// <summary>Both may be the same texture.</summary>
    /// <param name="downsample">Halves the picture so often on the way, which is faster and softer.</param>
    /// <param name="size">Reach of one pass in pixels.</param>
    void Blur(Texture source, RenderTexture target, int downsample = 1, float size = 3, int iterations = 2);

    /// <summary>Makes the usual programs of a shader of <see cref="Shaders"/> now, so that its first use doesn't stop the picture.
    /// Returns how many there are.</summary>
    int WarmUp(string shader);
}
