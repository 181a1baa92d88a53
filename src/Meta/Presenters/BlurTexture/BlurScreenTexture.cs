using Kestro.UI;
using Pexa.Meta.Configs;

namespace Pexa.Meta.Presenters.Common;

/// <summary>Base of views that take screenshots.</summary>
public class ScreenshotCreator : UIElementBase
{
    RenderTextureCache _renderTextureCache = null!;

    public void SetDependency(RenderTextureCache renderTextureCache) => _renderTextureCache = renderTextureCache;

    /// <param name="ignored">Object that is left out of the screenshot, with all its children.</param>
    protected RenderTexture TakeScreenshot(ScreenshotType screenshotType, SceneObject? ignored)
    {
        var texture = _renderTextureCache.GetRenderTexture(screenshotType);
        var hiddenGroups = _renderTextureCache.Excluded.Append(ignored?.GetOrAdd<CanvasGroup>()).OfType<CanvasGroup>();
        var alphas = hiddenGroups.ToDictionary(group => group, group => group.Alpha);
        foreach (var group in alphas.Keys)
            group.Alpha = 0;
        UserInterface.Of(Stage.Picture).Update();
        Stage.Picture.Instant?.Capture(Stage.Picture, texture);
        foreach (var (group, alpha) in alphas)
            group.Alpha = alpha;
        return texture;
    }
}

/// <summary>
/// Keeps its object out of screenshots. It is for things that show only briefly, such as a transition or a toast.
/// </summary>
public sealed class OutOfScreenshots : SceneBehaviour
{
    RenderTextureCache _renderTextureCache = null!;

    public CanvasGroup Group { get; set; } = null!;

    public void SetDependency(RenderTextureCache renderTextureCache) => _renderTextureCache = renderTextureCache;

    protected override void OnEnabled() => _renderTextureCache.Excluded.Add(Group);

    protected override void OnDisabled() => _renderTextureCache.Excluded.Remove(Group);
}

/// <summary>
/// Shows a blurred and dimmed screenshot behind a dialog. It is taken anew each time this object is shown.
/// </summary>
public sealed class BlurScreenTexture : ScreenshotCreator
{
    bool _needsScreenshot;

    public RawImage Image { get; set; } = null!;
    public QuorlBlurOptimized Blur { get; set; } = null!;
    public Color Color { get; set; } = new(82 / 255f, 82 / 255f, 82 / 255f);
    public ScreenshotType Type { get; set; }

    /// <param name="ignored">Object that is left out of the screenshot; if null, the parent (the dialog).</param>
    public void SetTexture(ScreenshotType screenshotType, SceneObject? ignored = null)
    {
        _needsScreenshot = false;
        var texture = TakeScreenshot(screenshotType, ignored ?? Object.Parent);
        Blur.Render(texture, texture);
        Image.Texture = texture;
        Image.Color = Color;
    }

    protected override void OnAwake() => _needsScreenshot = Image.Texture == null;

    protected override void OnLateFrame(in FrameTime time)
    {
        if (_needsScreenshot)
            SetTexture(Type);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _needsScreenshot = true;
    }
}
