namespace Pexa.Client.Character;

/// <summary>Part of a player: how they relate to the local player, and the colours of their team.</summary>
public struct CompareToLocalOwnerTeamComponent : IComponent
{
    public bool IsTheSameTeamAsLocalOwner;
    public bool IsLocalOwner;
    public Color Color;
    public Color OutlineColor;
}
