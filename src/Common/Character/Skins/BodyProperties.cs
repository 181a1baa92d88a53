using System.Numerics;
using Engine.Entities;
using Engine.Rendering;

namespace Pexa.Common.Character;

// What can be changed about the look of a single body, on the entities that are drawn.

/// <summary>0 to 1: how far it has crumbled away.</summary>
[MaterialProperty("_Dissolve_Value")]
public struct DissolveMaterialProperty : IComponent
{
    public float Value;
}

[MaterialProperty("_Damage_Flash_Value")]
public struct DamageFlashMaterialProperty : IComponent
{
    public float Value;
}

[MaterialProperty("_Damage_Flash_Color")]
public struct DamageFlashColorMaterialProperty : IComponent
{
    public Vector4 Value;
}

[MaterialProperty("_Outline_Color")]
public struct OutlineColorMaterialProperty : IComponent
{
    public Vector4 Value;
}

/// <summary>1 shows the outline, 0 hides it.</summary>
[MaterialProperty("_Outline_Enable")]
public struct EnableOutlineProperty : IComponent
{
    public float Value;
}
