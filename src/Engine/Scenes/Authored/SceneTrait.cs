using System.Reflection;
using Newtonsoft.Json.Linq;

namespace Engine.Scenes.Authored;

/// <summary>A property that objects in authored scenes can have: that it is a box, that it moves, that it kills. Each
/// trait is a class, which is found automatically. The key that it reads is its name: <c>MoveTrait</c> reads
/// "move".</summary>
public abstract class SceneTrait
{
    public virtual string Name => char.ToLowerInvariant(GetType().Name[0]) + GetType().Name[1..].Replace("Trait", "");

    /// <summary>The traits of an object are read in ascending order. Those below 0 are settings for the shapes, which
    /// have 0.</summary>
    public virtual int Order => 1;

    public abstract void Build(AuthoredObject target, JToken value);

    /// <summary>Finds all traits in some assemblies, by name.</summary>
    public static Dictionary<string, SceneTrait> Find(params ReadOnlySpan<Assembly> assemblies)
    {
        var traits = new Dictionary<string, SceneTrait>();
        foreach (var assembly in assemblies)
        foreach (var type in assembly.GetTypes())
        {
            if (type.IsAbstract || !type.IsSubclassOf(typeof(SceneTrait)))
                continue;
            var trait = (SceneTrait)Activator.CreateInstance(type, nonPublic: true)!;
            if (!traits.TryAdd(trait.Name, trait))
                throw new InvalidOperationException(
                    $"{type} and {traits[trait.Name].GetType()} both read \"{trait.Name}\"."
                );
        }
        return traits;
    }
}

/// <summary>A trait whose value is converted to an object. Members that <typeparamref name="T"/> lacks are
/// errors.</summary>
public abstract class SceneTrait<T> : SceneTrait
{
    public sealed override void Build(AuthoredObject target, JToken value) => Build(target, target.Read<T>(value));

    protected abstract void Build(AuthoredObject target, T value);
}
