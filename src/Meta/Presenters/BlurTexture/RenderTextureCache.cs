using Pexa.Meta.Configs;

namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Holds one texture for each type of screenshot. The next screenshot of a type overwrites the last one.
/// </summary>
public sealed class RenderTextureCache(ScreenshotConfig config, SceneStage stage) : IDisposable
{
    readonly Dictionary<ScreenshotType, RenderTexture> _renderTextures = [];

    /// <summary>Groups that are left out of all screenshots.</summary>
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
