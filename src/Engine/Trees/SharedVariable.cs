namespace Engine.Trees;

/// <summary>A value that the tasks of a tree share. Tasks that refer to the same name get the same variable.</summary>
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
