namespace Pexa.Common.Utils;

/// <summary>On an entity that owns others: they are destroyed when it is.</summary>
public struct WithCleanUpBuffer : IComponent;

/// <summary>An entity that dies with the owner of this list.</summary>
public struct CleanUpBuffer : IBufferElement, ICleanup
{
    public Entity Entity;
}
