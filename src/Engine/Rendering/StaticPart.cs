/*
 * Turns the static instances of a scene into a few merged meshes. Merge drops what Takes refuses,
 * lets StaticObject number the things, groups the objects by Key and appends each group to one
 * vertex and one index list. Positions, normals and material values are baked in, so a later
 * change to an instance shows only after another merge. RenderScene keeps the result until a
 * static instance is added or removed, or the scene is cleared.
 */
using System.Numerics;
using Engine.Modeling;

namespace Engine.Rendering;

/// <summary>The static objects of a region, merged into a single mesh, so that a whole level takes a few dozen draw
/// calls. Colour, gloss and glow of their materials are stored in the vertices.</summary>
/// <param name="Material">The material of one of the objects. All have the same shader and pattern.</param>
/// <param name="Shadow">The simpler mesh that casts the shadow; null if the objects cast none.</param>
/// <param name="Objects">The objects that were merged.</param>
public sealed record StaticPart(
    Mesh Mesh,
    Mesh? Shadow,
    Material Material,
    int Pattern,
    int Layer,
    StaticObject[] Objects
)
{
    const float RegionSize = 28,
        ShadowDetail = 0.2f;

    /// <summary>
    /// Objects share a part only if all of these are equal. X and Z count squares of RegionSize,
    /// not metres.
    /// </summary>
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

    /// <summary>
    /// Things are numbered before the grouping, so a thing whose objects fall into several parts
    /// has the same number in each.
    /// </summary>
    public static StaticPart[] Merge(IEnumerable<MeshInstance> instances) =>
        [
            .. StaticObject
                .Of([.. instances.Where(Takes)])
                .GroupBy(merged => KeyOf(merged.Instance))
                .Select(group =>
                {
                    var vertices = new List<Vertex>();
                    var indices = new List<int>();
                    foreach (var merged in group)
                        Append(merged, vertices, indices);
                    var mesh = new Mesh("static", [.. vertices], [.. indices]);
                    var shadow =
                        group.Key.CastsShadow && group.Key.Shader != Shaders.Liquid
                            ? Simplifier.Coarser(mesh, ShadowDetail)
                            : null;
                    return new StaticPart(
                        mesh,
                        shadow,
                        group.First().Instance.Material,
                        group.Key.Pattern,
                        group.Key.Layer,
                        [.. group]
                    );
                }),
        ];

    static Key KeyOf(MeshInstance instance)
    {
        // The middle alone decides the region, so a long object may reach far into the next one.
        // Floor keeps squares equal around zero: x = -5 gives -1 and x = 30 gives 1, while a plain
        // cast would put -5 and 5 together.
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

    static void Append(StaticObject merged, List<Vertex> vertices, List<int> indices)
    {
        var instance = merged.Instance;
        // Indices of a mesh count from its own first vertex. With 24 vertices in the list already,
        // its index 3 becomes 27.
        var first = vertices.Count;
        var tint = (Vector4)instance.Material.Color;
        var surface = new Vector2(instance.Material.GetFloat(Shaders.Gloss), instance.Material.GetFloat(Shaders.Glow));
        Matrix4x4.Invert(instance.Transform, out var inverse);
        // The transposed inverse keeps normals upright on their surfaces when the scale differs by
        // axis.
        var normals = Matrix4x4.Transpose(inverse);
        foreach (var vertex in instance.Mesh.Vertices)
        {
            // Alpha comes from the vertex alone; that of the material is left out.
            var color = (Vector4)Color.Unpack(vertex.Color) * tint with { W = 1 };
            vertices.Add(
                new Vertex(
                    Vector3.Transform(vertex.Position, instance.Transform),
                    Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, normals)),
                    ((Color)color).Packed,
                    vertex.Uv + surface
                )
                {
                    // Takes lets no skinned mesh through, so this field is free to carry the
                    // thing's number.
                    Bones = (uint)merged.Thing,
                }
            );
        }
        // Mirroring reverses the winding, so the last two corners are swapped to keep the front
        // outside.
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
