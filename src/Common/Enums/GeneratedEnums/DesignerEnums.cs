namespace Pexa.Generated;

// Lists that designers edit: each type wraps a number, and content/enums.json names the numbers. The build writes the
// members that all of them share, from DesignerEnum.template, for the types that Pexa.Common.csproj lists.

/// <summary>What every designer enum can do without its type being known.</summary>
public interface IDesignerEnum
{
    int Value { get; }
}

/// <summary>Which of a character's hit shapes an attack uses.</summary>
public readonly partial struct AttackColliderType
{
    public static AttackColliderType None => default;
}

/// <summary>Decides who wins when two attacks meet.</summary>
public readonly partial struct AttackPriority;

public readonly partial struct AttackType;

public readonly partial struct CharacterSkinType;

public readonly partial struct CharacterVoiceType;

public readonly partial struct GameModuleFlag
{
    public static GameModuleFlag None => default;
}

public readonly partial struct GameRuleType;

public readonly partial struct HitReactionScoreGroup
{
    public static HitReactionScoreGroup None => default;
}

public readonly partial struct HitReactionType;

/// <summary>A set of bits: a mask covers a hit when it has all of its bits.</summary>
public readonly partial struct HitType
{
    public static HitType None => default;
}

public readonly partial struct ItemType
{
    public static ItemType None => default;
}

public readonly partial struct LocoMachineType;

public readonly partial struct MarkType
{
    public static MarkType None => default;
}

public readonly partial struct SplineType
{
    public static SplineType None => default;
}

public readonly partial struct SurfaceType;

public readonly partial struct TrickSeriesType;
