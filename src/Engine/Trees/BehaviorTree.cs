namespace Engine.Trees;

/// <summary>What somebody does and when, as a tree of tasks. It moves only when it is ticked.</summary>
public sealed class BehaviorTree(object owner)
{
    internal readonly Dictionary<string, SharedVariable> Variables = [];

    /// <summary>Whose tree it is; tasks look it up when they awake.</summary>
    public object Owner => owner;
    public TreeTask Root { get; internal set; } = null!;

    /// <summary>Works on the tree; a finished tree starts over with the next tick.</summary>
    public TaskStatus Tick() => Root.Tick();

    /// <summary>Leaves whatever runs; the next tick begins at the root.</summary>
    public void Stop() => Root.Abort();

    public T Variable<T>(string name)
        where T : SharedVariable, new()
    {
        if (!Variables.TryGetValue(name, out var known))
            Variables[name] = known = new T();
        return known as T
            ?? throw new InvalidOperationException(
                $"The variable '{name}' is a {known.GetType().Name}, not a {typeof(T).Name}."
            );
    }
}
