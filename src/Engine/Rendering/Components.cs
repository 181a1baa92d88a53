using System.Numerics;
using Engine.Entities;

namespace Engine.Rendering;

/// <summary>Shows a mesh at the entity's position, unless this component is switched off. If <see cref="MaterialId"/>
/// is not 0, that registered material is used instead of <see cref="Material"/>.</summary>
public struct RenderMesh(Mesh mesh, Material material) : IComponent, IEnableable
{
    public Mesh? Mesh = mesh;
    public Material? Material = material;
    public int MaterialId;

    /// <summary>Meshes with the same number are one thing, which is seen through as a whole where it hides a hero. With 0,
    /// the mesh has a hole there, or, if it never moves, <see cref="StaticObject"/> finds out what it is part
    /// of.</summary>
    public int Thing;
}

/// <summary>The layer and shadows of an entity's mesh. Entities without it are on layer 0 and have shadows.</summary>
public struct RenderFilterSettings() : IComponent
{
    public int Layer;
    public bool CastsShadow = true,
        ReceivesShadow = true;
}

/// <summary>Hides the entity's mesh.</summary>
public struct DisableRendering : IComponent;

/// <summary>Marks a visible entity that never moves.</summary>
public struct StaticRendering : IComponent;

/// <summary>The pose of a skinned mesh, as a matrix for each bone, made by <see cref="Animation.Skeleton.Skin"/>.
/// Several entities may share an array.</summary>
public struct SkinPose(Matrix4x4[] bones) : IComponent
{
    public Matrix4x4[]? Bones = bones;
}

/// <summary>On a mesh that a hero wears or holds: it is seen through together with that hero.</summary>
public struct WornBy(Entity wearer) : IComponent
{
    public Entity Wearer = wearer;
}

/// <summary>Binds a component that holds one float or four to a shader property. The component's value is then used for
/// that entity only.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class MaterialPropertyAttribute(string property) : Attribute
{
    public string Property => property;
}

/// <summary>Singleton with the picture that the world is shown in. Worlds without it are not shown.</summary>
public struct RenderSceneLink(RenderScene scene) : IComponent
{
    public RenderScene Scene = scene;
}
