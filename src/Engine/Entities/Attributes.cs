namespace Engine.Entities;

/// <summary>The kinds of worlds that a system can run in. A system without <see cref="RunsInAttribute"/> runs in
/// all.</summary>
[Flags]
public enum WorldKind
{
    Local = 1,
    Client = 2,
    Server = 4,
    ThinClient = 8,
    Presentation = 16,
}

/// <summary>The worlds that a system or group runs in. The offline local world runs systems marked Local, Client or
/// Presentation. Without a screen, systems marked only Presentation are left out.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RunsInAttribute(WorldKind kinds) : Attribute
{
    public WorldKind Kinds => kinds;
}

/// <summary>Marks a system that needs a connection to a server. The offline local world leaves it out.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NeedsConnectionAttribute : Attribute;

/// <summary>Marks a system that <see cref="World.FindSystems"/> leaves out. It has to be added by name.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ManualAttribute : Attribute;

public abstract class OrderAttribute(Type other) : Attribute
{
    public Type Other => other;
}

/// <summary>The group that runs the system, and whether the system comes first or last in it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public class InGroupAttribute(Type group) : Attribute
{
    public Type Group => group;
    public bool First { get; set; }
    public bool Last { get; set; }
}

public sealed class InGroupAttribute<T>() : InGroupAttribute(typeof(T))
    where T : SystemGroup;

/// <summary>Runs the system before another of the same group. It has no effect where the other one is
/// missing.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public class BeforeAttribute(Type other) : OrderAttribute(other);

public sealed class BeforeAttribute<T>() : BeforeAttribute(typeof(T))
    where T : SystemBase;

/// <summary>Runs the system after another of the same group. It has no effect where the other one is missing.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public class AfterAttribute(Type other) : OrderAttribute(other);

public sealed class AfterAttribute<T>() : AfterAttribute(typeof(T))
    where T : SystemBase;

/// <summary>Creates the system after another one, so that its <c>OnCreate</c> can use the other.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class CreateAfterAttribute<T>() : OrderAttribute(typeof(T))
    where T : SystemBase;
