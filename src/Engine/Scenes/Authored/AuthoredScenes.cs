using Engine.Content;
using Engine.Entities;
using Engine.Rendering;
using Newtonsoft.Json.Linq;

namespace Engine.Scenes.Authored;

/// <summary>Builds scenes from authored files. An object says what it is by traits, in small letters, and by plain
/// components, under their own names.</summary>
public sealed class AuthoredScenes(ContentFolder content, Dictionary<string, SceneTrait> traits, EntityRecipes recipes)
{
    readonly Dictionary<string, JObject> pieces = [];
    readonly Dictionary<object, Mesh> meshes = [];

    public ContentFolder Content => content;
    public IReadOnlyDictionary<string, SceneTrait> Traits => traits;
    public EntityRecipes Recipes => recipes;

    /// <summary>Folder of the pieces that scenes are put together from.</summary>
    public string PieceFolder { get; init; } = "pieces";
    public ShapeStyle Style { get; init; } = new();

    /// <summary>Is given the entities of each scene once it is whole, in the same order on every machine.</summary>
    public Action<World, IReadOnlyList<Entity>>? Built { get; init; }

    /// <summary>Physics categories that triggers belong to.</summary>
    public uint TriggerCategories { get; init; } = uint.MaxValue;

    /// <summary>Puts every file of a folder into the library, named after it, but for some that hold something else.</summary>
    public void AddTo(SceneLibrary library, string folder, params ReadOnlySpan<string> except)
    {
        foreach (var file in content.Names(folder, "*.json"))
            if (!except.Contains(file))
                library.Add(
                    Path.GetFileNameWithoutExtension(file),
                    (world, scene) => Fill(world, scene, $"{folder}/{file}")
                );
    }

    /// <summary>Builds a scene from its file. All mistakes are told at once; what is right is built all the same.</summary>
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
