namespace Pexa.Common.Player;

/// <summary>Singleton with the templates for players and their characters.</summary>
public struct PlayerTemplateHolder : IComponent
{
    public Entity PlayerTemplate;
    public Entity CharacterTemplate;
}

/// <summary>Singleton with the templates for characters in a match, in the menus, and in the scene between
/// rounds.</summary>
public struct BaseCharacterLink : IComponent
{
    public Entity CoreBaseCharacter;
    public Entity MetaBaseCharacter;
    public Entity QualificationBaseCharacter;
}

/// <summary>Element of the list of names for players who have none.</summary>
public struct PlayerNameElement : IBufferElement
{
    public FixedString64 Value;
}
