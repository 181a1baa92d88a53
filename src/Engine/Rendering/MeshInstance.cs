using System.Numerics;

namespace Engine.Rendering;

/// <summary>An object in a <see cref="RenderScene"/>: a mesh with a material and a transform.</summary>
public sealed class MeshInstance(Mesh mesh, Material material)
{
    public Mesh Mesh = mesh;
    public Material Material = material;
    public Matrix4x4 Transform = Matrix4x4.Identity;

    /// <summary>Transform of the hero who wears this, if somebody does. What is worn is seen through together with its
    /// wearer.</summary>
    public Matrix4x4? Wearer;

    /// <summary>See <see cref="RenderMesh.Thing"/>.</summary>
    public int Thing;

    /// <summary>The layer, from 0 to 31. <see cref="Camera.Layers"/> says which layers a camera sees.</summary>
    public int Layer;
    public bool Visible = true,
        CastsShadow = true,
        ReceivesShadow = true;

    /// <summary>Shader properties for this object only, which override those of the material.</summary>
    public PropertyBlock? Properties;

    /// <summary>The pose of a skinned mesh, as a matrix for each bone, made by <see cref="Animation.Skeleton.Skin"/>.
    /// Null shows the mesh in its rest pose.</summary>
    public Matrix4x4[]? Bones;

    /// <summary>Set for an object that never moves or changes once it was added, so that it can be merged with others
    /// nearby.</summary>
    public bool IsStatic { get; init; }
    internal int Slot = -1;
}
