namespace Pexa.Common.Enums;

/// <summary>Kinds of things that carry an identity.</summary>
public enum EntityType : byte
{
    Undefined,
    Character,
    Equip,
    Team,
    MaxCount,
}
