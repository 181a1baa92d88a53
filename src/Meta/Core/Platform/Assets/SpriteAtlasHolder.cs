/*
 * Holds one sprite atlas at a time and publishes it to subscribers, with null while there is none.
 * SwitchAtlas drops the current atlas and starts an asynchronous load, whose result OnAtlasLoad
 * publishes. The player controller creates a holder for itself and is initialized with it.
 */
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;
using Kestro.SpriteAtlasPlayer;

namespace Pexa.Meta.Platform.Assets;

public sealed class SpriteAtlasHolder(IAssetsProvider assetsProvider) : ISpriteAtlasHolder, IDisposable
{
    readonly ReactiveProperty<SpriteAtlas?> _atlas = new();
    readonly SerialDisposable _currentRequest = new();
    string? _resourcePath;

    public IObservable<SpriteAtlas?> currentAtlas => _atlas;

    /// <summary>Switches to another atlas. If it is the current one, subscribers are notified again, which restarts the
    /// animation.</summary>
    public void SwitchAtlas(string? resourcePath)
    {
        // While the same path is still loading, or after its load failed, the value is null, so
        // the request is started anew.
        if (resourcePath == _resourcePath && _atlas.Value != null)
        {
            _atlas.SetAndTell(_atlas.Value);
            return;
        }
        UnloadAtlas();
        if (string.IsNullOrEmpty(resourcePath))
        {
            Log.Error("Null or empty emoji atlas path passed");
            return;
        }
        // Set before subscribing, as OnAtlasLoad names it in its error and may run during
        // Subscribe.
        _resourcePath = resourcePath;
        _currentRequest.Disposable = assetsProvider.LoadAssetAsync<SpriteAtlas>(resourcePath).Subscribe(OnAtlasLoad);
    }

    public void UnloadAtlas()
    {
        // Ends a pending request first, so that its result can't be published after the unload.
        _currentRequest.Disposable = null;
        _resourcePath = null;
        if (_atlas.Value is not { } atlas)
            return;
        // Subscribers get null before the asset is unloaded, so they can let go of it.
        _atlas.Value = null;
        assetsProvider.UnloadAsset(atlas);
    }

    public void Dispose()
    {
        UnloadAtlas();
        _atlas.Dispose();
    }

    void OnAtlasLoad(SpriteAtlas? atlas)
    {
        if (atlas == null)
            Log.Error($"[Missing Asset] Couldn't find requested asset at path {_resourcePath}");
        _atlas.Value = atlas;
    }
}

/// <summary>Plays an animation from a sprite atlas of its own, which is unloaded together with it.</summary>
public sealed class PexaSpriteAtlasPlayerController : SpriteAtlasPlayerController
{
    public void SetDependency(IFactory<SpriteAtlasHolder> holders)
    {
        var holder = holders.Create();
        holder.EndWith(this);
        Init(holder);
    }
}
