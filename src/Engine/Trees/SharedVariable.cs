namespace Engine.Trees;

/// <summary>A value by which the tasks of a tree hand things to each other. Tasks that name the same variable share it.</summary>
public abstract class SharedVariable
{
    internal abstract Type ValueType { get; }
}

public class SharedVariable<T> : SharedVariable
    where T : struct
{
    public T Value;
    internal sealed override Type ValueType => typeof(T);
}

public sealed class SharedFloat : SharedVariable<float>;
