using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Modeling;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>The unmoving part of a scene, merged by region, so that a whole level takes a few dozen draws. Colour, gloss
/// and glow of the materials go into the vertices.</summary>
sealed class StaticBatches : IDisposable
{
    const float RegionSize = 28, ShadowDetail = 0.2f;

    readonly record struct Key(ShaderKind Kind, int Pattern, int Layer, bool CastsShadow, int X, int Z);

    public sealed class Batch : IDisposable
    {
        public required GpuMesh Mesh;
        /// <summary>What the sun sees of it: small roundings throw no shadow of their own.</summary>
        public required GpuMesh? Shadow;
        public required Bounds Bounds;
        public required ShaderKind Kind;
        public required int Pattern, Layer;
                public float Distance;

        public void Dispose()
        {
            Mesh.Dispose();
            Shadow?.Dispose();
        }
    }

    readonly List<Batch> batches = [];
    int version = -1;

    public IReadOnlyList<Batch> Batches => batches;

    public static bool Takes(MeshInstance instance) =>
        instance.IsStatic && !instance.Material.IsTransparent && instance.Material.Textures.Count == 0 && !instance.Mesh.IsSkinned &&
        instance.Material.Shader != Shaders.Hero && instance.Properties == null && !instance.Material.IsDoubleSided;

    public void Update(RenderScene scene)
    {
        if (version == scene.StaticVersion) return;
        version = scene.StaticVersion;
        Dispose();
        foreach (var group in scene.Instances.Where(Takes).GroupBy(KeyOf))
        {
            var vertices = new List<Vertex>();
            var indices = new List<int>();
            foreach (var instance in group) Append(instance, vertices, indices);
            var mesh = new GpuMesh();
            mesh.Upload(CollectionsMarshal.AsSpan(vertices), CollectionsMarshal.AsSpan(indices));
            batches.Add(new Batch
            {
                Mesh = mesh, Shadow = group.Key.CastsShadow && group.Key.Kind != ShaderKind.Liquid ? ShadowOf(vertices, indices) : null,
                Bounds = Bounds.Of(CollectionsMarshal.AsSpan(vertices)), Kind = group.Key.Kind, Pattern = group.Key.Pattern, Layer = group.Key.Layer,
            });
        }
    }

    static GpuMesh ShadowOf(List<Vertex> vertices, List<int> indices)
    {
        var coarse = Simplifier.Coarser(new Mesh("shadow", [.. vertices], [.. indices]), ShadowDetail);
        var mesh = new GpuMesh();
        mesh.Upload(coarse.Vertices, coarse.Indices);
        return mesh;
    }

    public void SortFrom(Vector3 eye)
    {
        foreach (var batch in batches)
            batch.Distance = Vector3.DistanceSquared(eye, Vector3.Clamp(eye, batch.Bounds.Min, batch.Bounds.Max));
        batches.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
    }

    static Key KeyOf(MeshInstance instance)
    {
        var center = Vector3.Transform(instance.Mesh.Bounds.Center, instance.Transform);
        return new Key(Renderer.KindOf(instance.Material), (int)instance.Material.GetFloat(Shaders.Pattern), instance.Layer, instance.CastsShadow,
            (int)MathF.Floor(center.X / RegionSize), (int)MathF.Floor(center.Z / RegionSize));
    }

    static void Append(MeshInstance instance, List<Vertex> vertices, List<int> indices)
    {
        var first = vertices.Count;
        var tint = (Vector4)instance.Material.Color;
        var surface = new Vector2(instance.Material.GetFloat(Shaders.Gloss), instance.Material.GetFloat(Shaders.Glow));
        Matrix4x4.Invert(instance.Transform, out var inverse);
        var normals = Matrix4x4.Transpose(inverse);
        foreach (var vertex in instance.Mesh.Vertices)
        {
            var color = (Vector4)Color.Unpack(vertex.Color) * tint with { W = 1 };
            vertices.Add(new Vertex(Vector3.Transform(vertex.Position, instance.Transform),
                Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, normals)), ((Color)color).Packed, vertex.Uv + surface));
        }
        var mirrored = instance.Transform.GetDeterminant() < 0;
        var triangles = instance.Mesh.Indices;
        for (var i = 0; i < triangles.Length; i += 3)
        {
            indices.Add(first + triangles[i]);
            indices.Add(first + triangles[mirrored ? i + 2 : i + 1]);
            indices.Add(first + triangles[mirrored ? i + 1 : i + 2]);
        }
    }

    public void Dispose()
    {
        foreach (var batch in batches) batch.Dispose();
        batches.Clear();
    }
}
