using Kestro.UI;
using Pexa.Meta.Configs;

namespace Pexa.Meta.Presenters.Common;

/// <summary>Takes pictures of the screen.</summary>
public class ScreenshotCreator : UIElementBase
{
    RenderTextureCache _renderTextureCache = null!;

    public void SetDependency(RenderTextureCache renderTextureCache) => _renderTextureCache = renderTextureCache;

    /// <param name="ignored">It stays out of the picture, with all below it.</param>
    protected RenderTexture TakeScreenshot(ScreenshotType screenshotType, SceneObject? ignored)
    {
        var texture = _renderTextureCache.GetRenderTexture(screenshotType);
        var veils = _renderTextureCache.Excluded.Append(ignored?.GetOrAdd<CanvasGroup>()).OfType<CanvasGroup>();
        var alphas = veils.ToDictionary(veil => veil, veil => veil.Alpha);
        foreach (var veil in alphas.Keys)
            veil.Alpha = 0;
        UserInterface.Of(Stage.Picture).Update();
        Stage.Picture.Instant?.Capture(Stage.Picture, texture);
        foreach (var (veil, alpha) in alphas)
            veil.Alpha = alpha;
        return texture;
    }
}

/// <summary>Keeps what only passes by, such as a wipe or a toast, out of those pictures.</summary>
public sealed class OutOfScreenshots : SceneBehaviour
{
    RenderTextureCache _renderTextureCache = null!;

    public CanvasGroup Group { get; set; } = null!;

    public void SetDependency(RenderTextureCache renderTextureCache) => _renderTextureCache = renderTextureCache;

    protected override void OnEnabled() => _renderTextureCache.Excluded.Add(Group);

    protected override void OnDisabled() => _renderTextureCache.Excluded.Remove(Group);
}

/// <summary>Shows the screen as it was, blurred and dimmed, behind a dialog. It takes its picture whenever it is
/// shown.</summary>
public sealed class BlurScreenTexture : ScreenshotCreator
{
    bool _wantsPicture;

    public RawImage Image { get; set; } = null!;
    public QuorlBlurOptimized Blur { get; set; } = null!;
    public Color Color { get; set; } = new(82 / 255f, 82 / 255f, 82 / 255f);
    public ScreenshotType Type { get; set; }

    /// <param name="ignored">Its own parent unless given: that is the dialog.</param>
    public void SetTexture(ScreenshotType screenshotType, SceneObject? ignored = null)
    {
        _wantsPicture = false;
        var texture = TakeScreenshot(screenshotType, ignored ?? Object.Parent);
        Blur.Render(texture, texture);
        Image.Texture = texture;
        Image.Color = Color;
    }

    protected override void OnAwake() => _wantsPicture = Image.Texture == null;

    protected override void OnLateFrame(in FrameTime time)
    {
        if (_wantsPicture)
            SetTexture(Type);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _wantsPicture = true;
    }
}
