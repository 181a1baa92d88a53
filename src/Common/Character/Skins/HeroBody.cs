using Engine.Animation;
using Engine.Hosting;
using Engine.Modeling;
using Engine.Rendering;

namespace Pexa.Common.Character.Skins;

/// <summary>One grade of a hero. Its bones, movements and mesh are only made when they are first asked for, on whatever thread,
/// and then shared by all worlds.</summary>
/// <param name="like">The grade below. Whoever has its joints moves with its bones.</param>
/// <param name="skin">The first colour that players choose, as long as they haven't; <paramref name="hair"/> the second.</param>
public sealed class HeroBody(
    string name,
    BodyRecipe recipe,
    AnimationLibrary library,
    HeroBody? like,
    Vector4 skin,
    Vector4 hair
)
{
    /// <summary>The animator that all heroes share.</summary>
    public const string Animator = "hero";

    readonly BodyRecipe _recipe = recipe;
    readonly Lazy<AnimationSet> _animations =
        like != null && like.HasJointsOf(recipe)
            ? like._animations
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

    /// <summary>Has mesh and movements made on a worker thread, once.</summary>
    public Task Prepare() => _preparing ??= GameHost.RunOutside(() => (Animations, Mesh));

    /// <summary>A finer mesh on the same bones, for the menus. The first call has it made on a worker thread.</summary>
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
