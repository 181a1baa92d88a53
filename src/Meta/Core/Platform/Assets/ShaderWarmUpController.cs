/*
 * Goes through the configured paths, loads each shader collection and warms it up with the picture
 * of the UI stage, all within the call to WarmUpAll. An empty list of paths ends it after the
 * first log line.
 */
using System.Diagnostics;
using Engine.Rendering;
using Engine.UI;

namespace Pexa.Meta.Platform.Assets;

public interface IShaderWarmUpController
{
    /// <summary>Compiles all shaders now, so that they don't delay a frame later.</summary>
    void WarmUpAll();
}

public sealed class ShaderWarmUpController(
    IReadOnlyList<string> collectionPaths,
    IAssetsProvider assetsProvider,
    UserInterface ui
) : IShaderWarmUpController
{
    public void WarmUpAll()
    {
        Log.Info("[ShaderWarmUpController] - prepare shader warmup");
        if (collectionPaths.Count == 0)
            return;
        Log.Info("[ShaderWarmUpController] - start shader warmup");
        foreach (var path in collectionPaths)
        {
            // A collection that can't be loaded is skipped, and the rest are still warmed up.
            if (assetsProvider.LoadAsset<ShaderCollection>(path) is not { } collection)
                continue;
            // Started after loading, so the logged time covers the warm-up alone.
            var watch = Stopwatch.StartNew();
            var variants = collection.WarmUp(ui.Stage.Picture);
            Log.Info(
                $"[ShaderWarmUpController] Warmed up shaders from variant collection: '{path}'. "
                    + $"Shaders: {collection.Shaders.Length}| Variants: {variants}. Elapsed: {watch.ElapsedMilliseconds}ms"
            );
        }
    }
}
