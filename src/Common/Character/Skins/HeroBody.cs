using System.Numerics;
using Engine.Animation;
using Engine.Modeling;
using Engine.Rendering;

namespace Pexa.Common.Character.Skins;

/// <summary>One grade of a hero. Its skeleton and mesh are only made when they are first asked for, and then shared by all
/// worlds.</summary>
/// <param name="skin">The first colour that players choose, as long as they haven't; <paramref name="hair"/> the second.</param>
public sealed class HeroBody(string name, BodyRecipe recipe, Vector4 skin, Vector4 hair)
{
    readonly Lazy<Skeleton> skeleton = new(recipe.BuildSkeleton);
    readonly Lazy<Mesh> mesh = new(() => recipe.BuildMesh(name, recipe.BuildSkeleton()));

    /// <summary>The hero's name and the grade: <c>pip/0</c>.</summary>
    public string Name => name;
    public Skeleton Skeleton => skeleton.Value;
    public Mesh Mesh => mesh.Value;
    public Material Material { get; } = NewMaterial(skin, hair);

    static Material NewMaterial(Vector4 skin, Vector4 hair)
    {
        var material = new Material("hero", Shaders.Hero);
        material.SetVector(Shaders.SkinColor, skin);
        material.SetVector(Shaders.HairColor, hair);
        return material;
    }
}
