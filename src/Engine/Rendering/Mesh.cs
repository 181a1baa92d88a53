using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>A vertex of a mesh. Up to four bones move it; in meshes without a skeleton, bones and weights are
/// 0.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex(Vector3 position, Vector3 normal, uint color = uint.MaxValue, Vector2 uv = default)
{
    public Vector3 Position = position;
    public Vector3 Normal = normal;

    /// <summary>Packed as in <see cref="Rendering.Color.Packed"/>. Alpha says how much open sky the vertex sees; less
    /// makes it darker.</summary>
    public uint Color = color;

    /// <summary>Position in the texture. If the material has no texture, these are gloss and glow, which are added to
    /// the material's.</summary>
    public Vector2 Uv = uv;

    /// <summary>Four bone indexes and their weights, which add up to 255: a byte each, the lowest byte first. In a
    /// <see cref="StaticPart"/>, the two lower bytes of Bones number the thing that the vertex belongs to.</summary>
    public uint Bones,
        Weights;
}

/// <summary>An axis-aligned box.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    public Vector3 Center => (Min + Max) / 2;
    public Vector3 Size => Max - Min;
    public float Radius => Size.Length() / 2;

    public static Bounds Of(ReadOnlySpan<Vertex> vertices)
    {
        if (vertices.Length == 0)
            return default;
        var min = vertices[0].Position;
        var max = vertices[0].Position;
        foreach (ref readonly var vertex in vertices)
        {
            min = Vector3.Min(min, vertex.Position);
            max = Vector3.Max(max, vertex.Position);
        }
        return new Bounds(min, max);
    }

    public Bounds Union(in Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>Returns the smallest box around this one after it was turned and moved.</summary>
    public Bounds Transformed(in Matrix4x4 matrix)
    {
        var center = Vector3.Transform(Center, matrix);
        var half = Size / 2;
        var reach =
            Vector3.Abs(new Vector3(matrix.M11, matrix.M12, matrix.M13)) * half.X
            + Vector3.Abs(new Vector3(matrix.M21, matrix.M22, matrix.M23)) * half.Y
            + Vector3.Abs(new Vector3(matrix.M31, matrix.M32, matrix.M33)) * half.Z;
        return new Bounds(center - reach, center + reach);
    }
}

/// <summary>A mesh of triangles. The front of the triangle (a, b, c) is the side that Cross(b - a, c - a) points to.
/// Whoever changes the vertices must call <see cref="Touch"/>.</summary>
public sealed class Mesh
{
    public Mesh(string name, Vertex[] vertices, int[] indices)
    {
        Name = name;
        Vertices = vertices;
        Indices = indices;
        Bounds = Bounds.Of(vertices);
        IsSkinned = vertices.Any(vertex => vertex.Weights != 0);
    }

    public string Name { get; }
    public Vertex[] Vertices { get; private set; }
    public int[] Indices { get; private set; }
    public Bounds Bounds { get; private set; }

    /// <summary>True if bones move the mesh.</summary>
    public bool IsSkinned { get; }
    public int TriangleCount => Indices.Length / 3;
    public int Version { get; private set; }

    /// <summary>Has the mesh sent to the graphics driver again, after its vertices were changed.</summary>
    public void Touch()
    {
        Version++;
        Bounds = Bounds.Of(Vertices);
    }

    public void Replace(Vertex[] vertices, int[] indices)
    {
        Vertices = vertices;
        Indices = indices;
        Touch();
    }

    public override string ToString() => $"{Name} ({Vertices.Length} vertices, {TriangleCount} triangles)";
}
