namespace Kestro.UI;

/// <summary>Blurs textures on request.</summary>
public sealed class QuorlBlurOptimized : SceneBehaviour
{
    public int Downsample { get; set; } = 1;
    public float BlurSize { get; set; } = 3;
    public int BlurIterations { get; set; } = 2;

    /// <summary>Blurs a texture into another one, or into itself.</summary>
    public void Render(Texture source, RenderTexture target) =>
        Object.Stage?.Picture.Instant?.Blur(source, target, Downsample, BlurSize, BlurIterations);

    /// <summary>Returns a blurred copy. The caller must return it to the temporary textures of the picture.</summary>
    public void BlurTexture(Texture? textureToBlurr, out RenderTexture? output)
    {
        if (textureToBlurr == null)
        {
            output = null;
            Log.Error($"[{GetType().Name}] : textureToBlurr is null");
            return;
        }
        output = Stage.Picture.Temporary.Take(textureToBlurr.Width, textureToBlurr.Height);
        Render(textureToBlurr, output);
    }
}
