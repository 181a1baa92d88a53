using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>A corner of a mesh. Up to four bones move it; unskinned meshes leave bones and weights at 0.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex(Vector3 position, Vector3 normal, uint color = uint.MaxValue, Vector2 uv = default)
{
    public Vector3 Position = position;
    public Vector3 Normal = normal;

    /// <summary>Packed as <see cref="Rendering.Color.Packed"/>. Alpha darkens: it holds how much open sky the corner sees.</summary>
    public uint Color = color;

    /// <summary>Place in the texture. Where a material has none: gloss and glow, added to the material's.</summary>
    public Vector2 Uv = uv;

    /// <summary>Four bone indexes and their weights (255 in all), a byte each, lowest byte first.</summary>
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
}

/// <summary>Triangles. The front of (a, b, c) is where Cross(b - a, c - a) points. Immutable once drawn; a mesh that
/// changes calls <see cref="Touch"/>.</summary>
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

    /// <summary>Moved by bones: the vertices carry weights.</summary>
    public bool IsSkinned { get; }
    public int TriangleCount => Indices.Length / 3;
    public int Version { get; private set; }

    /// <summary>Says that the vertices were changed in place.</summary>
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
