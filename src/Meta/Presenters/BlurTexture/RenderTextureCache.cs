using Pexa.Meta.Configs;

namespace Pexa.Meta.Presenters.Common;

/// <summary>One texture for each kind of picture of the screen; the next picture of that kind takes its
/// place.</summary>
public sealed class RenderTextureCache(ScreenshotConfig config, SceneStage stage) : IDisposable
{
    readonly Dictionary<ScreenshotType, RenderTexture> _renderTextures = [];

    /// <summary>What no picture of the screen shows.</summary>
    public HashSet<CanvasGroup> Excluded { get; } = [];

    public RenderTexture GetRenderTexture(ScreenshotType type)
    {
        if (_renderTextures.TryGetValue(type, out var texture))
            return texture;
        var settings = config.GetConfig(type);
        var size = stage.Picture.Screen * settings.RenderTextureDownsampleFactor;
        return _renderTextures[type] = new RenderTexture(type.ToString(), (int)size.X, (int)size.Y)
        {
            DepthBits = settings.RenderTextureDepth,
        };
    }

    public void Dispose()
    {
        foreach (var texture in _renderTextures.Values)
            texture.Release();
        _renderTextures.Clear();
    }
}
