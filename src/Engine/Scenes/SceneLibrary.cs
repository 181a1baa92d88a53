using Engine.Content;
using Engine.Entities;

namespace Engine.Scenes;

/// <summary>Creates the content of a scene in a world. All entities that it creates belong to the scene
/// entity.</summary>
public delegate void SceneFiller(World world, Entity scene);

/// <summary>Singleton with the scenes that a world can load, by the hash of their names.</summary>
public sealed class SceneLibrary : IComponent
{
    readonly Dictionary<Hash128, (string name, SceneFiller fill)> scenes = [];

    public IEnumerable<string> Names => scenes.Values.Select(scene => scene.name);

    public Hash128 Add(string name, SceneFiller fill)
    {
        var hash = Hash128.Of(name);
        scenes[hash] = (name, fill);
        return hash;
    }

    public bool Has(Hash128 hash) => scenes.ContainsKey(hash);

    /// <summary>The name behind a hash, for messages.</summary>
    public string NameOf(Hash128 hash) => scenes.TryGetValue(hash, out var scene) ? scene.name : hash.ToString();

    /// <summary>Returns the hash of a scene, or throws if there is no such scene.</summary>
    public Hash128 Find(string name)
    {
        var hash = Hash128.Of(name);
        return Has(hash) ? hash : throw new ContentException($"There is no scene '{name}'.{Nearest.Hint(name, Names)}");
    }

    internal void Fill(World world, Entity scene, Hash128 hash) => scenes[hash].fill(world, scene);
}
