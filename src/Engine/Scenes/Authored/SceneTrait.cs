using System.Reflection;
using Newtonsoft.Json.Linq;

namespace Engine.Scenes.Authored;

/// <summary>One thing that an object in an authored scene can say of itself: that it is a box, that it moves, that it kills.
/// Each is a class of its own, found by itself; the property that it reads is named after it: <c>MoveTrait</c> reads
/// "move".</summary>
public abstract class SceneTrait
{
    public virtual string Name => char.ToLowerInvariant(GetType().Name[0]) + GetType().Name[1..].Replace("Trait", "");

    /// <summary>Traits of an object are read by ascending order. Below 0: settings that the shapes (at 0) follow.</summary>
    public virtual int Order => 1;

    public abstract void Build(AuthoredObject target, JToken value);

    /// <summary>All traits of some assemblies, by name.</summary>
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

/// <summary>A trait whose value is read into an object; a member that <typeparamref name="T"/> lacks is an error.</summary>
public abstract class SceneTrait<T> : SceneTrait
{
    public sealed override void Build(AuthoredObject target, JToken value) => Build(target, target.Read<T>(value));

    protected abstract void Build(AuthoredObject target, T value);
}
