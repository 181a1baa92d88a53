using Engine.Entities;
using Pexa.Client.UI.BattleUI;
using Pexa.Meta.Platform.Assets;

namespace Pexa.Meta.PresentationModels;

/// <summary>Loads the HUD's pictures behind the loading screen, so that
/// picking up an item never stalls a frame.</summary>
public sealed class CoreAssetPreloader(IPreloadedSpriteRepository sprites, IAssetPreloaderEventReceiver receiver)
    : IInitializable,
        IDisposable
{
    public void Initialize() => receiver.LoadAssets += Preload;

    public void Dispose() => receiver.LoadAssets -= Preload;

    void Preload(IReadOnlyList<FixedString128> paths)
    {
        foreach (var path in paths)
            sprites.Preload(path.Text);
        Log.Info($"Preloaded {paths.Count} assets");
    }
}
