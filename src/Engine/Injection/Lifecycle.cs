namespace Engine.Injection;

/// <summary>Called once, when the container of an object has started.</summary>
public interface IInitializable
{
    void Initialize();
}

/// <summary>Called each frame while the container lives.</summary>
public interface ITickable
{
    void Tick();
}

/// <summary>Called each frame after all had their <see cref="ITickable.Tick"/>.</summary>
public interface ILateTickable
{
    void LateTick();
}

/// <summary>Marks what the container fills: a method, field or property besides the methods named SetDependency and SetDependencies,
/// or the constructor to take where there are several. On a parameter it tells the id of the binding.</summary>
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

/// <summary>Something is missing, circular or bound twice. The message shows who asked for what.</summary>
public sealed class InjectionException(string message) : Exception(message);
