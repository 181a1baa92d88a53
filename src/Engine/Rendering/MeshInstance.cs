using System.Numerics;

namespace Engine.Rendering;

/// <summary>One object in a <see cref="RenderScene"/>: a mesh with a material at a place.</summary>
public sealed class MeshInstance(Mesh mesh, Material material)
{
    public Mesh Mesh = mesh;
    public Material Material = material;
    public Matrix4x4 Transform = Matrix4x4.Identity;

    /// <summary>0 to 31; cameras choose by <see cref="Camera.Layers"/>.</summary>
    public int Layer;
    public bool Visible = true,
        CastsShadow = true,
        ReceivesShadow = true;

    /// <summary>Values over those of the material, for this object alone.</summary>
    public PropertyBlock? Properties;

    /// <summary>For skinned meshes: what moves the vertices away from their rest, a matrix a bone, as
    /// <see cref="Animation.Skeleton.Skin"/> makes them. Null draws the mesh at rest.</summary>
    public Matrix4x4[]? Bones;

    /// <summary>Never moves or changes once added, so it can be merged with its neighbours.</summary>
    public bool IsStatic { get; init; }
    internal int Slot = -1;
}
