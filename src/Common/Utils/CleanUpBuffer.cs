namespace Pexa.Common.Utils;

/// <summary>On an entity that owns others, which are destroyed with it.</summary>
public struct WithCleanUpBuffer : IComponent;

/// <summary>Element of the list of entities that are destroyed with their owner.</summary>
public struct CleanUpBuffer : IBufferElement, ICleanup
{
    public Entity Entity;
}
