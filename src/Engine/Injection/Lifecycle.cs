namespace Engine.Injection;

/// <summary>Called once, when the container has started.</summary>
public interface IInitializable
{
    void Initialize();
}

/// <summary>Called in each frame while the container exists.</summary>
public interface ITickable
{
    void Tick();
}

/// <summary>Called in each frame, after <see cref="ITickable.Tick"/> of all objects.</summary>
public interface ILateTickable
{
    void LateTick();
}

/// <summary>Marks a method, field or property that the container fills. Methods named SetDependency or SetDependencies
/// don't need it. Marks the constructor to use if there are several. On a parameter, it gives the id of the
/// binding.</summary>
[AttributeUsage(
    AttributeTargets.Constructor
        | AttributeTargets.Method
        | AttributeTargets.Field
        | AttributeTargets.Property
        | AttributeTargets.Parameter
)]
public sealed class InjectAttribute(object? id = null) : Attribute
{
    public object? Id => id;
}

/// <summary>Thrown when something is missing, circular or bound twice. The message shows who requested what.</summary>
public sealed class InjectionException(string message) : Exception(message);
