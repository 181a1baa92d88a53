using Engine.Animation;
using Engine.Hosting;
using Engine.Modeling;
using Engine.Rendering;

namespace Pexa.Common.Character.Skins;

/// <summary>One grade of a hero. Its bones, animations and mesh are created when they are first needed, on any thread,
/// and are then shared by all worlds.</summary>
/// <param name="lowerGrade">The grade below this one, or null. If both have the same joints, they share their
/// animations.</param>
/// <param name="skin">Colour of the skin while the player hasn't chosen one; <paramref name="hair"/> is that of the
/// hair.</param>
public sealed class HeroBody(
    string name,
    BodyRecipe recipe,
    AnimationLibrary library,
    HeroBody? lowerGrade,
    Vector4 skin,
    Vector4 hair
)
{
    /// <summary>The animator that all heroes share.</summary>
    public const string Animator = "hero";

    readonly BodyRecipe _recipe = recipe;
    readonly Lazy<AnimationSet> _animations =
        lowerGrade != null && lowerGrade.HasJointsOf(recipe)
            ? lowerGrade._animations
            : new(() =>
            {
                lock (library)
                    return library.For(recipe.BuildSkeleton(), HeroBody.Animator);
            });
    readonly Lazy<Task<Mesh>> _closeUp = new(() =>
        GameHost.RunOutside(() => recipe.BuildMesh(name, recipe.BuildSkeleton(), isCloseUp: true))
    );
    Task? _preparing;
    readonly Lazy<Mesh> _mesh = new(() => recipe.BuildMesh(name, recipe.BuildSkeleton()));

    /// <summary>The hero's name and the grade: <c>pip/0</c>.</summary>
    public string Name => name;
    public AnimationSet Animations => _animations.Value;
    public Skeleton Skeleton => Animations.Skeleton;
    public Mesh Mesh => _mesh.Value;
    public Material Material { get; } = NewMaterial(skin, hair);

    /// <summary>Creates mesh and animations on a worker thread, once.</summary>
    public Task Prepare() => _preparing ??= GameHost.RunOutside(() => (Animations, Mesh));

    /// <summary>Returns a finer mesh on the same bones, for the menus. The first call creates it on a worker
    /// thread.</summary>
    public Task<Mesh> CloseUp() => _closeUp.Value;

    bool HasJointsOf(BodyRecipe other) =>
        other.Joints.Count == _recipe.Joints.Count && !other.Joints.Except(_recipe.Joints).Any();

    static Material NewMaterial(Vector4 skin, Vector4 hair)
    {
        var material = new Material("hero", Shaders.Hero);
        material.SetVector(Shaders.SkinColor, skin);
        material.SetVector(Shaders.HairColor, hair);
        return material;
    }
}
