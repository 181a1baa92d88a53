namespace Pexa.Common.Requests;

/// <summary>Names a character, a team or a piece of equipment by kind and number, the same on every machine. A
/// character carries its player's identity, so it names the player across deaths.</summary>
[Sync]
public struct Identity : IComponent
{
    public EntityType Type;
    public ushort ID;
}

/// <summary>The next free number of each <see cref="EntityType"/>; one such list a world.</summary>
public struct IdentitySingletonBuffer : IBufferElement
{
    public ushort Value;
}
