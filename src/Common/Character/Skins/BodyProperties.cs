using Engine.Rendering;

namespace Pexa.Common.Character;

// Material properties of a single body. The components are on the entities that are drawn.

/// <summary>How far the body has crumbled away, from 0 to 1.</summary>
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
public struct DamageFlashColorMaterialProperty : IRecolorComponentData
{
    public Vector4 Value { get; set; }
}

[MaterialProperty("_Outline_Color")]
public struct OutlineColorMaterialProperty : IRecolorComponentData
{
    public Vector4 Value { get; set; }
}

/// <summary>1 shows the outline, 0 hides it.</summary>
[MaterialProperty("_Outline_Enable")]
public struct EnableOutlineProperty : IComponent
{
    public float Value;
}

/// <summary>1 lets the outline show through walls.</summary>
[MaterialProperty("_Visable_Outline_Enable")]
public struct EnableVisableOutlineProperty : IComponent
{
    public float Value;
}

/// <summary>The share that remains where it stands before the hero whom the camera follows: 1 keeps what that hero holds
/// solid, 0 lets them be seen through it.</summary>
[MaterialProperty("_Held_By_Subject")]
public struct HeldBySubjectProperty : IComponent
{
    public float Value;
}

/// <summary>Colour of the outline where it shows through walls.</summary>
[MaterialProperty("_Hidden_Outline_Color")]
public struct HiddenOutlineColorProperty : IRecolorComponentData
{
    public Vector4 Value { get; set; }
}

[MaterialProperty("_FresnelColor")]
public struct FresnelColor : IComponent
{
    public Vector4 Value;
}

[MaterialProperty("_FresnelPower")]
public struct FresnelPower : IComponent
{
    public float Value;
}

[MaterialProperty("_FresnelMultiplier")]
public struct FresnelMultiplier : IComponent
{
    public float Value;
}

/// <summary>The first colour that players choose.</summary>
[MaterialProperty("_Skin_Color")]
public struct SkinColor : IRecolorComponentData
{
    public Vector4 Value { get; set; }
}

/// <summary>The second colour that players choose.</summary>
[MaterialProperty("_Hair_Color")]
public struct HairColor : IRecolorComponentData
{
    public Vector4 Value { get; set; }
}

/// <summary>A colour that belongs to a single body.</summary>
public interface IRecolorComponentData : IComponent
{
    Vector4 Value { get; set; }
}

/// <summary>The material that the body was created with, so that it can be restored.</summary>
public struct OriginalMaterialData(Material material) : IComponent
{
    public Material Material = material;
}

/// <summary>The material with this number belongs to this entity alone; it is freed when the entity is gone.</summary>
public struct NeedToDisposeMaterial : IComponent, ICleanup
{
    public int MaterialID;
}

/// <summary>Accompanies <see cref="NeedToDisposeMaterial"/> for as long as the entity lives.</summary>
public struct NeedToDisposeMaterialAliveTag : IComponent;

public static class BodyParts
{
    /// <summary>Sets a component on each part of a body that has it.</summary>
    public static void SetOnParts<T>(this World world, Entity body, in T value)
        where T : struct, IComponent
    {
        foreach (var part in world.TryBuffer<LinkedEntity>(body))
            if (world.Has<T>(part.Value))
                world.Get<T>(part.Value) = value;
    }
}
