using System.Reactive;
using System.Reactive.Linq;
using System.Text;
using Engine.Reactive;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;

namespace Engine.Content;

/// <summary>A file as it is.</summary>
public sealed class TextAsset(string name, byte[] bytes)
{
    public string Name => name;
    public byte[] Bytes => bytes;
    public string Text => field ??= Encoding.UTF8.GetString(bytes).TrimStart('\ufeff');
}

/// <summary>Everything that menus load by a key, behind one front. A key is a path in the content folder, in which case, the kind of
/// slash and the ending don't count; the type says what is wanted: a <see cref="SceneObject"/> is a view template, a
/// <see cref="SpriteAtlas"/> a folder of sprites, a <see cref="TextFont"/> a font of <c>fonts.json</c>; a <see cref="Sprite"/>, a
/// <see cref="Texture"/> and a <see cref="TextAsset"/> are what they say; any other class is an authored record. Each load is counted,
/// and all share the thing until the last has released it. Main thread only.</summary>
/// <param name="roots">Beginnings of keys, and what stands for each here; they are tried one after the other.</param>
public sealed class AssetCatalog(UserInterface ui, ViewLibrary views, params (string Key, string Folder)[] roots)
{
    sealed class Held(object asset)
    {
        public readonly object Asset = asset;
        public int Count;
    }

    /// <param name="Name">As its library knows it, or the file.</param>
    readonly record struct Place(Type Type, string Name);

    static readonly Type[] Kinds =
    [
        typeof(TextAsset),
        typeof(SceneObject),
        typeof(Sprite),
        typeof(SpriteAtlas),
        typeof(TextFont),
    ];

    readonly Dictionary<Place, Held> held = [];
    readonly Dictionary<object, Place> places = new(ReferenceEqualityComparer.Instance);

    (ILookup<string, string>? files, int version) listed;

    /// <summary>Only what is listed here can be had, so no key leads out of the folder, and none to what is not downloaded yet.</summary>
    ILookup<string, string> Files =>
        listed.files != null && listed.version == ui.Content.Version
            ? listed.files
            : (
                listed = (
                    ui.Content.AllNames.ToLookup(WithoutEnding, StringComparer.OrdinalIgnoreCase),
                    ui.Content.Version
                )
            ).files!;

    public bool Exists(string key) => Kinds.Any(kind => Find(kind, key) != null);

    public bool Exists<T>(string key)
        where T : class => Find(typeof(T), key) != null;

    /// <summary>A sentence that names the file which a wrong key may have meant, or nothing.</summary>
    public string Hint(string key)
    {
        var wanted = Below("sprites/", Below("views/", WithoutEnding(key)));
        return Nearest.Hint(wanted, Files.Select(file => Below("sprites/", Below("views/", file.Key))));
    }

    /// <summary>Null when there is no such thing; a mistake within it is thrown.</summary>
    public T? Load<T>(string key)
        where T : class => Find(typeof(T), key) is { } place ? (T)Count(place, null) : null;

    /// <summary>The same in a later frame; files are read beside the game. Each subscription is a load, unless it ends too early.</summary>
    public IObservable<T?> LoadAsync<T>(string key)
        where T : class =>
        Observable.Defer(() =>
        {
            if (Find(typeof(T), key) is not { } place)
                return Streams.NextFrame().Select(T? (_) => null);
            return ReadAhead(place).DelayFrame().Select(read => (T?)Count(place, read));
        });

    /// <summary>Takes one load back. What was not loaded here is let be.</summary>
    public void Release(object asset)
    {
        if (!places.TryGetValue(asset, out var place) || --held[place].Count > 0)
            return;
        held.Remove(place);
        places.Remove(asset);
        Drop(other => other == asset || asset is SpriteAtlas atlas && atlas.Sprites.Contains(other));
    }

    /// <summary>In the next frame, lets go of the sprites and templates that were read along with others and that nobody holds.</summary>
    public IObservable<Unit> DropUnused() => Streams.NextFrame().Do(_ => Drop(_ => true));

    void Drop(Predicate<object> which)
    {
        ui.Sprites.Drop(sprite => which(sprite) && !places.ContainsKey(sprite));
        views.Forget(template => which(template) && !places.ContainsKey(template));
    }

    object Count(Place place, object? read)
    {
        if (!held.TryGetValue(place, out var one))
        {
            held[place] = one = new Held(read ?? Read(place));
            places[one.Asset] = place;
        }
        one.Count++;
        return one.Asset;
    }

    /// <summary>Does beside the game what can be done there. Delivers on the main thread: the thing, or null for what is still to be
    /// taken from its library.</summary>
    IObservable<object?> ReadAhead(Place place)
    {
        var nothing = Observable.Return<object?>(null);
        if (held.ContainsKey(place) || place.Type == typeof(SceneObject) || place.Type == typeof(TextFont))
            return nothing;
        if (place.Type == typeof(Sprite) || place.Type == typeof(Texture))
            return ui.Sprites.Load(place.Name).Select(object? (_) => null);
        if (IsFolder(place))
            return SpritesIn(place.Name).Select(ui.Sprites.Load).Merge().IgnoreElements().Concat(nothing);
        return Streams.RunInBackground(_ => Task.FromResult<object?>(Read(place)));
    }

    /// <summary>An atlas is a folder of sprites, or one piece of vector art that moves.</summary>
    bool IsFolder(Place place) => place.Type == typeof(SpriteAtlas) && !ui.Content.Exists($"sprites/{place.Name}.svg");

    object Read(Place place) =>
        place.Type == typeof(SceneObject) ? views.Template(place.Name)
        : place.Type == typeof(Sprite) ? ui.Sprites[place.Name]
        : place.Type == typeof(Texture) ? ui.Sprites[place.Name].Texture
        : IsFolder(place) ? ui.Sprites.Folder(place.Name)
        : place.Type == typeof(SpriteAtlas) ? ui.Sprites.Frames(place.Name)
        : place.Type == typeof(TextFont) ? ui.Fonts[place.Name]
        : place.Type == typeof(TextAsset)
            ? new TextAsset(
                Path.GetFileNameWithoutExtension(place.Name),
                File.ReadAllBytes(ui.Content.PathOf(place.Name))
            )
        : new AuthoredJson().Convert(
            AuthoredJson.Tree(ui.Content, place.Name),
            place.Type,
            ui.Content.PathOf(place.Name)
        );

    Place? Find(Type type, string key)
    {
        key = key.Replace('\\', '/');
        foreach (var (root, folder) in roots)
            if (key.StartsWith(root, StringComparison.OrdinalIgnoreCase))
                key = folder + key[root.Length..];
        var name =
            type == typeof(SceneObject) ? Within("views/", key, ".json")
            : type == typeof(Sprite) || type == typeof(Texture) ? Within("sprites/", key, ".svg", ".png") ?? Made(key)
            : type == typeof(SpriteAtlas)
                ? SpritesIn(Below("sprites/", WithoutEnding(key)))
                    .Select(sprite => sprite[..sprite.LastIndexOf('/')])
                    .FirstOrDefault()
                    ?? Within("sprites/", key, ".svg")
            : type == typeof(TextFont)
                ? ui.Fonts.Names.FirstOrDefault(font =>
                    font.Equals(Below("fonts/", WithoutEnding(key)), StringComparison.OrdinalIgnoreCase)
                )
            : type == typeof(TextAsset)
                ? Named(key)
                    .OrderByDescending(file => file.Equals(key, StringComparison.OrdinalIgnoreCase))
                    .FirstOrDefault()
            : Named(key).FirstOrDefault(file => file.EndsWith(".json", StringComparison.Ordinal));
        return name == null ? null : new Place(type, name);
    }

    string? Made(string key) =>
        Below("sprites/", WithoutEnding(key)) is var name && ui.Sprites.Maker?.CanMake(name) == true ? name : null;

    /// <summary>The name of a file within the folder of its kind, which the key may leave out.</summary>
    string? Within(string folder, string key, params string[] endings) =>
        Named(folder + Below(folder, key))
            .Where(file => endings.Contains(Path.GetExtension(file)))
            .Select(file => WithoutEnding(file)[folder.Length..])
            .FirstOrDefault();

    IEnumerable<string> SpritesIn(string folder) =>
        from file in Files
        where
            file.Key.StartsWith($"sprites/{folder}/", StringComparison.OrdinalIgnoreCase)
            && file.Key.LastIndexOf('/') == $"sprites/{folder}".Length
        select file.Key["sprites/".Length..];

    IEnumerable<string> Named(string key) => Files[Files.Contains(key) ? key : WithoutEnding(key)];

    static string Below(string folder, string key) =>
        key.StartsWith(folder, StringComparison.OrdinalIgnoreCase) ? key[folder.Length..] : key;

    static string WithoutEnding(string path) => Path.ChangeExtension(path, null);
}
