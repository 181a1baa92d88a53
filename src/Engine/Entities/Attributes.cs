namespace Engine.Entities;

/// <summary>Kinds of worlds that a system can be meant for. One without <see cref="RunsInAttribute"/> is meant for all.</summary>
[Flags]
public enum WorldKind
{
    Local = 1,
    Client = 2,
    Server = 4,
    ThinClient = 8,
    Presentation = 16,
}

/// <summary>The worlds that a system or group runs in. The offline local world takes what is marked Local, Client or
/// Presentation; without a screen, what is marked Presentation alone is left out.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RunsInAttribute(WorldKind kinds) : Attribute
{
    public WorldKind Kinds => kinds;
}

/// <summary>The client's own network machinery: an offline local world leaves it out.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NeedsConnectionAttribute : Attribute;

/// <summary>A system that is only made by name, never found by the catalogue.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ManualAttribute : Attribute;

public abstract class OrderAttribute(Type other) : Attribute
{
    public Type Other => other;
}

/// <summary>The group whose turn is this system's turn, and whether it comes before or after all others there.</summary>
[AttributeUsage(AttributeTargets.Class)]
public class InGroupAttribute(Type group) : Attribute
{
    public Type Group => group;
    public bool First { get; set; }
    public bool Last { get; set; }
}

public sealed class InGroupAttribute<T>() : InGroupAttribute(typeof(T))
    where T : SystemGroup;

/// <summary>Runs before another system or group of the same group. Where the other is not there, it says nothing.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public class BeforeAttribute(Type other) : OrderAttribute(other);

public sealed class BeforeAttribute<T>() : BeforeAttribute(typeof(T))
    where T : SystemBase;

/// <summary>Runs after another system or group of the same group. Where the other is not there, it says nothing.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public class AfterAttribute(Type other) : OrderAttribute(other);

public sealed class AfterAttribute<T>() : AfterAttribute(typeof(T))
    where T : SystemBase;

/// <summary>Is created after another system; it may look that one up in its own <c>OnCreate</c>.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class CreateAfterAttribute<T>() : OrderAttribute(typeof(T))
    where T : SystemBase;
