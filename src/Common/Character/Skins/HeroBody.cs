using Engine.Animation;
using Engine.Modeling;
using Engine.Rendering;

namespace Pexa.Common.Character.Skins;

/// <summary>One grade of a hero. Its skeleton and mesh are only made when they are first asked for, and then shared by all
/// worlds.</summary>
public sealed class HeroBody(string name, BodyRecipe recipe)
{
    readonly Lazy<Skeleton> skeleton = new(recipe.BuildSkeleton);
    readonly Lazy<Mesh> mesh = new(() => recipe.BuildMesh(name, recipe.BuildSkeleton()));

    public static readonly Material Material = new("hero", Shaders.Hero);

    /// <summary>The hero's name and the grade: <c>pip/0</c>.</summary>
    public string Name => name;
    public Skeleton Skeleton => skeleton.Value;
    public Mesh Mesh => mesh.Value;
}
