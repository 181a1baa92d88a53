using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Modeling;

namespace Engine.Rendering;

/// <summary>The static objects of a region, merged into a single mesh, so that a whole level takes a few dozen draw
/// calls. Colour, gloss and glow of their materials are stored in the vertices.</summary>
/// <param name="Material">The material of one of the objects. All have the same shader and pattern.</param>
/// <param name="Shadow">The simpler mesh that casts the shadow; null if the objects cast none.</param>
/// <param name="Boxes">The bounds of each object.</param>
public sealed record StaticPart(Mesh Mesh, Mesh? Shadow, Material Material, int Pattern, int Layer, Bounds[] Boxes)
{
    const float RegionSize = 28,
        ShadowDetail = 0.2f;

    readonly record struct Key(string Shader, int Pattern, int Layer, bool CastsShadow, int X, int Z);

    /// <summary>Tells whether an object can be merged.</summary>
    public static bool Takes(MeshInstance instance) =>
        instance.IsStatic
        && !instance.Material.IsTransparent
        && instance.Material.Textures.Count == 0
        && !instance.Mesh.IsSkinned
        && instance.Material.Shader != Shaders.Hero
        && instance.Properties == null
        && !instance.Material.IsDoubleSided;

    public static StaticPart[] Merge(IEnumerable<MeshInstance> instances) =>
        [
            .. instances
                .Where(Takes)
                .GroupBy(KeyOf)
                .Select(group =>
                {
                    var vertices = new List<Vertex>();
                    var indices = new List<int>();
                    var boxes = new List<Bounds>();
                    foreach (var instance in group)
                    {
                        var first = vertices.Count;
                        Append(instance, vertices, indices);
                        boxes.Add(Bounds.Of(CollectionsMarshal.AsSpan(vertices)[first..]));
                    }
                    var mesh = new Mesh("static", [.. vertices], [.. indices]);
                    var shadow =
                        group.Key.CastsShadow && group.Key.Shader != Shaders.Liquid
                            ? Simplifier.Coarser(mesh, ShadowDetail)
                            : null;
                    return new StaticPart(
                        mesh,
                        shadow,
                        group.First().Material,
                        group.Key.Pattern,
                        group.Key.Layer,
                        [.. boxes]
                    );
                }),
        ];

    static Key KeyOf(MeshInstance instance)
    {
        var center = Vector3.Transform(instance.Mesh.Bounds.Center, instance.Transform);
        return new Key(
            instance.Material.Shader,
            (int)instance.Material.GetFloat(Shaders.Pattern),
            instance.Layer,
            instance.CastsShadow,
            (int)MathF.Floor(center.X / RegionSize),
            (int)MathF.Floor(center.Z / RegionSize)
        );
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
            vertices.Add(
                new Vertex(
                    Vector3.Transform(vertex.Position, instance.Transform),
                    Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, normals)),
                    ((Color)color).Packed,
                    vertex.Uv + surface
                )
            );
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
}
