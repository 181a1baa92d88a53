using System.Collections.Concurrent;
using System.Numerics;
using System.Reactive.Linq;
using System.Runtime.CompilerServices;
using Engine.Content;
using Engine.Hosting;
using Engine.Reactive;
using Engine.Rendering;

namespace Engine.UI;

/// <summary>The sprites below <c>sprites</c> of the content, vector art or pictures, by path without extension. Small
/// sprites are gathered in one texture, so that a screen full of icons is drawn at once.</summary>
public sealed class SpriteLibrary(ContentFolder content)
{
    /// <summary>Textures larger than this many pixels, across or down, are not gathered in the atlas.</summary>
    const int Largest = 320;

    readonly Dictionary<string, Sprite> sprites = [];
    readonly Dictionary<string, Vector4> borders = content.Exists("sprites/borders.json")
        ? new AuthoredJson().Read<Dictionary<string, Vector4>>(content, "sprites/borders.json")
        : [];
    readonly Dictionary<string, WeakReference<Sprite>> dropped = [];
    readonly ConditionalWeakTable<Texture, Gathered> gathered = [];

    /// <summary>Sprites that worker threads have read, or read just now, and that nobody has asked for yet.</summary>
    readonly ConcurrentDictionary<string, Lazy<Task<Sprite?>>> ahead = [];

    sealed record Gathered(Vector4 Area, int Generation, int Version);

    public Atlas Atlas { get; } = new("sprites", 2048, 4);

    /// <summary>Raised when a wanted sprite has no file. Gets the name of its folder; whoever has the atlas of that
    /// name hands it over at once.</summary>
    public event Action<string, Action<SpriteAtlas>>? AtlasRequested;

    /// <summary>Makes the sprites that have no file.</summary>
    public ISpriteMaker? Maker { get; set; }

    /// <summary>The sprite of a path. A missing one is logged once, and shown as a pink cross.</summary>
    public Sprite this[string path]
    {
        get
        {
            var isAhead = ahead.TryRemove(path, out var reading);
            if (Known(path) is { } sprite)
                return sprite;
            var read = isAhead ? reading!.Value.GetAwaiter().GetResult() : Read(path);
            if ((read ?? Made(path) ?? Requested(path)) is { } found)
                return sprites[path] = found;
            var others = content
                .Names(Path.GetDirectoryName($"sprites/{path}")!)
                .Select(file => Path.GetFileNameWithoutExtension(file));
            Log.Warning($"There is no sprite '{path}'.{Nearest.Hint(Path.GetFileName(path), others)}");
            return sprites[path] = new Sprite(Missing());
        }
    }

    public bool Exists(string path) => HasFile(path) || Maker?.CanMake(path) == true;

    Sprite? Made(string path) => Maker?.CanMake(path) == true ? Maker.Make(path) : null;

    bool HasFile(string path) => content.Exists($"sprites/{path}.svg") || content.Exists($"sprites/{path}.png");

    /// <summary>Has a worker thread read a sprite that is going to be wanted soon. It may be called on any
    /// thread.</summary>
    public void ReadAhead(string path)
    {
        if (HasFile(path))
            _ = ahead.GetOrAdd(path, _ => new(() => Task.Run(() => Read(path)))).Value;
    }

    /// <summary>Reads a sprite in the background, and delivers it on the main thread.</summary>
    public IObservable<Sprite> Load(string path) =>
        Observable.Defer(() =>
            Known(path) != null || !HasFile(path) || GameHost.Current == null
                ? Observable.Return(this[path])
                : Streams
                    .RunInBackground(_ => Task.FromResult(Read(path)!))
                    .Select(read => Known(path) ?? (sprites[path] = read))
        );

    /// <summary>All sprites of a folder.</summary>
    public SpriteAtlas Folder(string path) =>
        new(
            path,
            [
                .. content
                    .Names($"sprites/{path}")
                    .Where(file =>
                        file.EndsWith(".svg", StringComparison.Ordinal)
                        || file.EndsWith(".png", StringComparison.Ordinal)
                    )
                    .Select(file => this[$"{path}/{Path.GetFileNameWithoutExtension(file)}"]),
            ]
        );

    /// <summary>Draws the first second of animated vector art as the frames of a flip-book. It may be called on any
    /// thread.</summary>
    public SpriteAtlas Frames(string path)
    {
        using var art = new VectorArt(path, content.ReadText($"sprites/{path}.svg"));
        return new SpriteAtlas(path, art.DrawFrames());
    }

    /// <summary>Lets go of unused sprites. Those that are still referred to are found again; the others are read anew
    /// when wanted. Sprites that were read ahead stay, since somebody is going to want them.</summary>
    public void Drop(Predicate<Sprite> isUnused)
    {
        foreach (var (path, sprite) in sprites)
            if (isUnused(sprite) && sprites.Remove(path))
                dropped[path] = new WeakReference<Sprite>(sprite);
    }

    Sprite? Requested(string path)
    {
        Sprite? found = null;
        if (path.LastIndexOf('/') is > 0 and var cut)
            AtlasRequested?.Invoke(path[..cut], atlas => found ??= atlas[path[(cut + 1)..]]);
        return found;
    }

    Sprite? Known(string path) =>
        sprites.TryGetValue(path, out var sprite) ? sprite
        : dropped.Remove(path, out var weak) && weak.TryGetTarget(out sprite) ? sprites[path] = sprite
        : null;

    Sprite? Read(string path)
    {
        var name = Path.GetFileName(path);
        var isDrawn = !content.Exists($"sprites/{path}.png");
        if (isDrawn && !content.Exists($"sprites/{path}.svg"))
            return null;
        var (texture, scale) = isDrawn
            ? Draw(path, content.ReadText($"sprites/{path}.svg"))
            : (Pictures.Load(content.PathOf($"sprites/{path}.png")), 1);
        return new Sprite(texture, default, texture.Size, borders.GetValueOrDefault(path) * scale) { Name = name };
    }

    static (Texture, float scale) Draw(string name, string text)
    {
        using var art = new VectorArt(name, text);
        return (art.Draw(), art.Scale);
    }

    static Texture Missing()
    {
        var pixels = new byte[32 * 32 * 4];
        for (var i = 0; i < 32 * 32; i++)
            if (Math.Abs(i % 32 - i / 32) < 4 || Math.Abs(i % 32 + i / 32 - 31) < 4)
            {
                pixels[i * 4] = 255;
                pixels[i * 4 + 2] = 160;
                pixels[i * 4 + 3] = 255;
            }
        return new Texture("missing", 32, 32, pixels);
    }

    /// <summary>Finds the texture that a sprite is drawn from, and the part of it that it covers, as shares.</summary>
    internal (Texture texture, Vector4 source) Find(Sprite sprite)
    {
        var texture = sprite.Texture;
        var part = new Vector4(
            sprite.Position / texture.Size,
            sprite.Size.X / texture.Width,
            sprite.Size.Y / texture.Height
        );
        // Textures that a camera drew into have their bottom row first.
        if (texture is RenderTexture)
            return (texture, part with { Y = 1 - part.Y, W = -part.W });
        var standsAlone =
            texture.Pixels == null
            || texture.Width > Largest
            || texture.Height > Largest
            || texture.Repeats
            || texture.Filter == TextureFilter.Sharp;
        if (standsAlone)
            return (texture, part);
        if (
            !gathered.TryGetValue(texture, out var held)
            || held.Generation != Atlas.Generation
            || held.Version != texture.Version
        )
        {
            var newArea = Atlas.Put(texture.Width, texture.Height, texture.Pixels);
            gathered.AddOrUpdate(texture, held = new Gathered(newArea, Atlas.Generation, texture.Version));
        }
        var area = held.Area;
        return (
            Atlas,
            new Vector4(area.X + area.Z * part.X, area.Y + area.W * part.Y, area.Z * part.Z, area.W * part.W)
        );
    }
}
