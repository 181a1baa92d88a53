namespace Pexa.Common.Enums;

public struct CharacterTag : IComponent;

public struct CollectableTag : IComponent;

/// <summary>On equipment that is to receive an identity.</summary>
public struct EquipTag : IComponent;

public struct EffectTag : IComponent;
