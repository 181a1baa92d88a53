namespace Pexa.Common.Character;

/// <summary>Whether the character touched a red object in this tick.</summary>
[RollsBack]
public struct RagDollConditionComponent : IComponent
{
    public bool CollideWithRedObject;
    public NetworkTick LastCollideWithRedObjectTick;
}
