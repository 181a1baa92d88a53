using System.Numerics;
using Engine.Entities;

namespace Engine.Rendering;

/// <summary>The entity is seen, unless this is switched off: this mesh, at its place in the world. <see cref="MaterialId"/>,
/// when not 0, names a registered material that is used in place of <see cref="Material"/>.</summary>
public struct RenderMesh(Mesh mesh, Material material) : IComponent, IEnableable
{
    public Mesh? Mesh = mesh;
    public Material? Material = material;
    public int MaterialId;
}

/// <summary>Where and how an entity is drawn; without it: layer 0, with shadows.</summary>
public struct RenderFilterSettings() : IComponent
{
    public int Layer;
    public bool CastsShadow = true,
        ReceivesShadow = true;
}

/// <summary>On a seen entity that is not drawn for now.</summary>
public struct DisableRendering : IComponent;

/// <summary>On a seen entity that never moves.</summary>
public struct StaticRendering : IComponent;

/// <summary>What moves the vertices of a skinned mesh, a matrix a bone, as <see cref="Animation.Skeleton.Skin"/> makes them.
/// Several entities may share one array.</summary>
public struct SkinPose(Matrix4x4[] bones) : IComponent
{
    public Matrix4x4[]? Bones = bones;
}

/// <summary>Binds a component with a single float or four floats to a shader property: its value is set for the entity
/// alone.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class MaterialPropertyAttribute(string property) : Attribute
{
    public string Property => property;
}

/// <summary>The picture that a world is shown in: one entity carries it. Worlds without one are not seen.</summary>
public struct RenderSceneLink(RenderScene scene) : IComponent
{
    public RenderScene Scene = scene;
}
