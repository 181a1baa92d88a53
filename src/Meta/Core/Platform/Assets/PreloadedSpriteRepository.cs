/*
 * Puts a cache in front of another sprite repository: Preload fills it from the source, and Get
 * and GetAsync look there first and fall back to the source on a miss. A sprite fetched by such a
 * fallback isn't added to the cache, so Dispose unloads just the preloaded ones.
 */
using Engine.Rendering;
using Engine.UI;

namespace Pexa.Meta.Platform.Assets;

public interface IPreloadedSpriteRepository
{
    void Preload(IEnumerable<string> paths);
    void Preload(string path);
}

/// <summary>Holds sprites that are loaded before a match, so that none has to be loaded while it is played.</summary>
public sealed class PreloadedSpriteRepository(ISpriteRepository source, ISpriteUnloader spriteUnloader)
    : IPreloadedSpriteRepository,
        ISpriteRepository,
        IDisposable
{
    readonly Dictionary<string, Sprite> _spriteCache = [];

    public void Preload(IEnumerable<string> paths)
    {
        foreach (var path in paths)
            Preload(path);
    }

    public void Preload(string path)
    {
        // A path that is preloaded twice is requested from the source once.
        if (!_spriteCache.ContainsKey(path))
            _spriteCache[path] = source.Get(path);
    }

    public Sprite Get(string path) => Preloaded(path) ?? source.Get(path);

    public IObservable<Sprite> GetAsync(string path) =>
        Preloaded(path) is { } sprite ? Observable.Return(sprite) : source.GetAsync(path);

    public void Dispose()
    {
        foreach (var sprite in _spriteCache.Values)
            spriteUnloader.Unload(sprite);
        Log.Info("PreloadedSpriteRepository was disposed");
    }

    Sprite? Preloaded(string path)
    {
        // On a miss, sprite is null, which is what sends Get and GetAsync to the source.
        if (!_spriteCache.TryGetValue(path, out var sprite))
            Log.Once(LogLevel.Info, $"Sprite ({path}) was not preloaded");
        return sprite;
    }
}
