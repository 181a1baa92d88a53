namespace Pexa.Common.Enums;

public struct CharacterTag : IComponent;

public struct CollectableTag : IComponent;

/// <summary>On equipment that is to get an identity.</summary>
public struct EquipTag : IComponent;

public struct EffectTag : IComponent;
