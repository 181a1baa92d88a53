namespace Pexa.Client.Character;

/// <summary>On a player: how it stands to the one who sits here, and the colours of its team.</summary>
public struct CompareToLocalOwnerTeamComponent : IComponent
{
    public bool IsTheSameTeamAsLocalOwner;
    public bool IsLocalOwner;
    public Color Color;
    public Color OutlineColor;
}
