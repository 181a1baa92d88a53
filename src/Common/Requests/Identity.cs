namespace Pexa.Common.Requests;

/// <summary>Identifies a character, a team or a piece of equipment by kind and number, which are the same on server and
/// clients. Each character has the identity of its player, so it also identifies the player across several
/// lives.</summary>
[Sync]
public struct Identity : IComponent
{
    public EntityType Type;
    public ushort ID;
}

/// <summary>Singleton list with the next free number of each <see cref="EntityType"/>.</summary>
public struct IdentitySingletonBuffer : IBufferElement
{
    public ushort Value;
}
