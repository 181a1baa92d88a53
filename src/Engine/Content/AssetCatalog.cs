using System.Reactive;
using System.Reactive.Linq;
using System.Text;
using Engine.Reactive;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;

namespace Engine.Content;

/// <summary>The bytes of a file, unchanged.</summary>
public sealed class TextAsset(string name, byte[] bytes)
{
    public string Name => name;
    public byte[] Bytes => bytes;
    public string Text => field ??= Encoding.UTF8.GetString(bytes).TrimStart('\ufeff');
}

/// <summary>Loads everything that menus ask for by a key. A key is a path in the content folder; upper and lower case,
/// the kind of slash and the extension don't matter. The type says what is wanted: a <see cref="SceneObject"/> is a
/// view template, a <see cref="SpriteAtlas"/> a folder of sprites, a <see cref="TextFont"/> a font of
/// <c>fonts.json</c>. <see cref="Sprite"/>, <see cref="Texture"/> and <see cref="TextAsset"/> are what their names say.
/// Any other class is read from JSON. Loads are counted: all share the asset until the last has released it. For the
/// main thread only.</summary>
/// <param name="roots">Beginnings of keys, each with the folder that it stands for. They are tried one after the
/// other.</param>
public sealed class AssetCatalog(UserInterface ui, ViewLibrary views, params (string Key, string Folder)[] roots)
{
    sealed class Held(object asset)
    {
        public readonly object Asset = asset;
        public int Count;
    }

    /// <summary>Identifies an asset. Different keys can lead to the same one.</summary>
    /// <param name="Name">Its name in its library, or the file.</param>
    readonly record struct AssetId(Type Type, string Name);

    static readonly Type[] Kinds =
    [
        typeof(TextAsset),
        typeof(SceneObject),
        typeof(Sprite),
        typeof(SpriteAtlas),
        typeof(TextFont),
    ];

    readonly Dictionary<AssetId, Held> held = [];
    readonly Dictionary<object, AssetId> ids = new(ReferenceEqualityComparer.Instance);

    (ILookup<string, string>? files, int version) listed;

    /// <summary>All content files, by their path without extension. Only these can be loaded, so no key leads out of
    /// the folder, or to a file that isn't downloaded yet.</summary>
    ILookup<string, string> Files =>
        listed.files != null && listed.version == ui.Content.Version
            ? listed.files
            : (
                listed = (
                    ui.Content.AllNames.ToLookup(WithoutExtension, StringComparer.OrdinalIgnoreCase),
                    ui.Content.Version
                )
            ).files!;

    public bool Exists(string key) => Kinds.Any(kind => Find(kind, key) != null);

    public bool Exists<T>(string key)
        where T : class => Find(typeof(T), key) != null;

    /// <summary>Returns a sentence that names the file which a wrong key may have meant, or an empty text.</summary>
    public string Hint(string key)
    {
        var wanted = WithoutFolder("sprites/", WithoutFolder("views/", WithoutExtension(key)));
        return Nearest.Hint(wanted, Files.Select(file => WithoutFolder("sprites/", WithoutFolder("views/", file.Key))));
    }

    /// <summary>Returns null when there is no such asset. An error within its file is thrown.</summary>
    public T? Load<T>(string key)
        where T : class => Find(typeof(T), key) is { } id ? (T)Count(id, null) : null;

    /// <summary>Like <see cref="Load{T}"/>, but reads files in the background and delivers the asset in a later frame.
    /// Each subscription counts as a load, unless it ends before that.</summary>
    public IObservable<T?> LoadAsync<T>(string key)
        where T : class =>
        Observable.Defer(() =>
        {
            if (Find(typeof(T), key) is not { } id)
                return Streams.NextFrame().Select(T? (_) => null);
            return ReadAhead(id).DelayFrame().Select(read => (T?)Count(id, read));
        });

    /// <summary>Takes back one load. Assets that were not loaded here are ignored.</summary>
    public void Release(object asset)
    {
        if (!ids.TryGetValue(asset, out var id) || --held[id].Count > 0)
            return;
        held.Remove(id);
        ids.Remove(asset);
        Drop(other => other == asset || asset is SpriteAtlas atlas && atlas.Sprites.Contains(other));
    }

    /// <summary>In the next frame, drops sprites and templates that were read along with others, and that nobody has
    /// loaded.</summary>
    public IObservable<Unit> DropUnused() => Streams.NextFrame().Do(_ => Drop(_ => true));

    void Drop(Predicate<object> isAffected)
    {
        ui.Sprites.Drop(sprite => isAffected(sprite) && !ids.ContainsKey(sprite));
        views.Forget(template => isAffected(template) && !ids.ContainsKey(template));
    }

    /// <summary>Counts a load, and returns the asset.</summary>
    object Count(AssetId id, object? read)
    {
        if (!held.TryGetValue(id, out var entry))
        {
            held[id] = entry = new Held(read ?? Read(id));
            ids[entry.Asset] = id;
        }
        entry.Count++;
        return entry.Asset;
    }

    /// <summary>Does in the background what can be done there. Delivers the asset on the main thread, or null if it is
    /// then to be taken from its library.</summary>
    IObservable<object?> ReadAhead(AssetId id)
    {
        var nothing = Observable.Return<object?>(null);
        if (held.ContainsKey(id) || id.Type == typeof(SceneObject) || id.Type == typeof(TextFont))
            return nothing;
        if (id.Type == typeof(Sprite) || id.Type == typeof(Texture))
            return ui.Sprites.Load(id.Name).Select(object? (_) => null);
        if (IsFolder(id))
            return SpritesIn(id.Name).Select(ui.Sprites.Load).Merge().IgnoreElements().Concat(nothing);
        return Streams.RunInBackground(_ => Task.FromResult<object?>(Read(id)));
    }

    /// <summary>Tells whether an atlas is a folder of sprites. Otherwise it is a single file of animated vector
    /// art.</summary>
    bool IsFolder(AssetId id) => id.Type == typeof(SpriteAtlas) && !ui.Content.Exists($"sprites/{id.Name}.svg");

    object Read(AssetId id) =>
        id.Type == typeof(SceneObject) ? views.Template(id.Name)
        : id.Type == typeof(Sprite) ? ui.Sprites[id.Name]
        : id.Type == typeof(Texture) ? ui.Sprites[id.Name].Texture
        : IsFolder(id) ? ui.Sprites.Folder(id.Name)
        : id.Type == typeof(SpriteAtlas) ? ui.Sprites.Frames(id.Name)
        : id.Type == typeof(TextFont) ? ui.Fonts[id.Name]
        : id.Type == typeof(TextAsset)
            ? new TextAsset(Path.GetFileNameWithoutExtension(id.Name), File.ReadAllBytes(ui.Content.PathOf(id.Name)))
        : new AuthoredJson().Convert(AuthoredJson.Tree(ui.Content, id.Name), id.Type, ui.Content.PathOf(id.Name));

    AssetId? Find(Type type, string key)
    {
        key = key.Replace('\\', '/');
        foreach (var (root, folder) in roots)
            if (key.StartsWith(root, StringComparison.OrdinalIgnoreCase))
                key = folder + key[root.Length..];
        var name =
            type == typeof(SceneObject) ? Within("views/", key, ".json")
            : type == typeof(Sprite) || type == typeof(Texture) ? Within("sprites/", key, ".svg", ".png") ?? Made(key)
            : type == typeof(SpriteAtlas)
                ? SpritesIn(WithoutFolder("sprites/", WithoutExtension(key)))
                    .Select(sprite => sprite[..sprite.LastIndexOf('/')])
                    .FirstOrDefault()
                    ?? Within("sprites/", key, ".svg")
            : type == typeof(TextFont)
                ? ui.Fonts.Names.FirstOrDefault(font =>
                    font.Equals(WithoutFolder("fonts/", WithoutExtension(key)), StringComparison.OrdinalIgnoreCase)
                )
            : type == typeof(TextAsset)
                ? FilesOf(key)
                    .OrderByDescending(file => file.Equals(key, StringComparison.OrdinalIgnoreCase))
                    .FirstOrDefault()
            : FilesOf(key).FirstOrDefault(file => file.EndsWith(".json", StringComparison.Ordinal));
        return name == null ? null : new AssetId(type, name);
    }

    string? Made(string key) =>
        WithoutFolder("sprites/", WithoutExtension(key)) is var name && ui.Sprites.Maker?.CanMake(name) == true
            ? name
            : null;

    /// <summary>Finds the name of a file within the folder for its type. The key may leave out that folder.</summary>
    string? Within(string folder, string key, params string[] extensions) =>
        FilesOf(folder + WithoutFolder(folder, key))
            .Where(file => extensions.Contains(Path.GetExtension(file)))
            .Select(file => WithoutExtension(file)[folder.Length..])
            .FirstOrDefault();

    IEnumerable<string> SpritesIn(string folder) =>
        from file in Files
        where
            file.Key.StartsWith($"sprites/{folder}/", StringComparison.OrdinalIgnoreCase)
            && file.Key.LastIndexOf('/') == $"sprites/{folder}".Length
        select file.Key["sprites/".Length..];

    IEnumerable<string> FilesOf(string key) => Files[Files.Contains(key) ? key : WithoutExtension(key)];

    static string WithoutFolder(string folder, string key) =>
        key.StartsWith(folder, StringComparison.OrdinalIgnoreCase) ? key[folder.Length..] : key;

    static string WithoutExtension(string path) => Path.ChangeExtension(path, null);
}
