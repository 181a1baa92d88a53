namespace Pexa.Common.Player;

/// <summary>What players are copied from.</summary>
public struct PlayerTemplateHolder : IComponent
{
    public Entity PlayerTemplate;
    public Entity CharacterTemplate;
}

/// <summary>What characters are copied from: in a match, in the menus, and in the scene between rounds.</summary>
public struct BaseCharacterLink : IComponent
{
    public Entity CoreBaseCharacter;
    public Entity MetaBaseCharacter;
    public Entity QualificationBaseCharacter;
}

/// <summary>A name for players who come without one.</summary>
public struct PlayerNameElement : IBufferElement
{
    public FixedString64 Value;
}
