namespace Engine.Trees;

/// <summary>A tree of tasks that decides what somebody does. It only runs when it is ticked.</summary>
public sealed class BehaviorTree(object owner)
{
    internal readonly Dictionary<string, SharedVariable> Variables = [];

    /// <summary>The object that the tree belongs to. Tasks read it in their OnAwake.</summary>
    public object Owner => owner;
    public TreeTask Root { get; internal set; } = null!;

    /// <summary>Runs the tree. If it has finished, the next tick starts it again.</summary>
    public TaskStatus Tick() => Root.Tick();

    /// <summary>Ends the running task. The next tick begins at the root.</summary>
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
