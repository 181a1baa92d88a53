using Engine.Content;
using Engine.Entities;
using Engine.Rendering;
using Newtonsoft.Json.Linq;

namespace Engine.Scenes.Authored;

/// <summary>Builds scenes from authored files. What an object is, is said by traits, whose names begin with a small
/// letter, and by components, under their own names.</summary>
public sealed class AuthoredScenes(ContentFolder content, Dictionary<string, SceneTrait> traits, EntityRecipes recipes)
{
    readonly Dictionary<string, JObject> pieces = [];
    readonly Dictionary<object, Mesh> meshes = [];

    public ContentFolder Content => content;
    public IReadOnlyDictionary<string, SceneTrait> Traits => traits;
    public EntityRecipes Recipes => recipes;

    /// <summary>The folder of the pieces, which are parts that several scenes use.</summary>
    public string PieceFolder { get; init; } = "pieces";
    public ShapeStyle Style { get; init; } = new();

    /// <summary>Called with the entities of each scene when it is complete. Their order is the same on every
    /// machine.</summary>
    public Action<World, IReadOnlyList<Entity>>? Built { get; init; }

    /// <summary>The physics categories that triggers belong to.</summary>
    public uint TriggerCategories { get; init; } = uint.MaxValue;

    /// <summary>Adds every file of a folder to the library, named after the file, except those that are no
    /// scenes.</summary>
    public void AddTo(SceneLibrary library, string folder, params ReadOnlySpan<string> except)
    {
        foreach (var file in content.Names(folder, "*.json"))
            if (!except.Contains(file))
                library.Add(
                    Path.GetFileNameWithoutExtension(file),
                    (world, scene) => Fill(world, scene, $"{folder}/{file}")
                );
    }

    /// <summary>Builds a scene from its file. If there are errors, the rest is built, and an exception lists all of
    /// them.</summary>
    public void Fill(World world, Entity scene, string file) => new AuthoredScene(this, world, scene, file).Build();

    internal JObject Piece(string name)
    {
        if (pieces.TryGetValue(name, out var piece))
            return piece;
        return pieces[name] = AuthoredJson.Tree(content, PieceFile(name));
    }

    internal Mesh Shared(object key, Func<Mesh> make)
    {
        if (!meshes.TryGetValue(key, out var mesh))
            meshes[key] = mesh = make();
        return mesh;
    }

    internal string PieceFile(string name) => $"{PieceFolder}/{name}.json";
}
