/*
 * Compares the box that PoseBounds gives for a posed mesh with the vertices themselves, skinned
 * here by hand with two bones each. Random vertices, bones and transforms come from one fixed
 * seed, so a failure can be repeated.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class PoseBoundsTests
{
    [Fact]
    public void No_vertex_of_a_posed_body_lies_outside_its_box()
    {
        var random = new Random(3);
        var vertices = new Vertex[200];
        foreach (ref var vertex in vertices.AsSpan())
        {
            var weight = (uint)random.Next(256);
            vertex.Position = Point();
            vertex.Bones = (uint)random.Next(4) | (uint)random.Next(4) << 8;
            // The first weight is in the low byte and the rest up to 255 in the next: 100 gives
            // 100 | 155 << 8.
            vertex.Weights = weight | 255 - weight << 8;
        }
        Matrix4x4[] pose = [Turn(), Turn(), Turn(), Turn()];
        var body = new MeshInstance(new Mesh("body", vertices, []), new Material("skin", Shaders.Hero))
        {
            Transform = Turn(),
            Bones = pose,
        };

        var box = new PoseBounds().Of(body);

        Assert.All(
            vertices,
            vertex =>
            {
                var first = Vector3.Transform(vertex.Position, pose[vertex.Bones & 255]);
                var second = Vector3.Transform(vertex.Position, pose[vertex.Bones >> 8]);
                // Lerp starts at the second bone, so the first weight is the share of the first
                // bone.
                var posed = Vector3.Lerp(second, first, (vertex.Weights & 255) / 255f);
                var seen = Vector3.Transform(posed, body.Transform);
                // Clamp returns a point unchanged if it is inside, so equality means inside, with
                // a small margin for rounding.
                Assert.Equal(seen, Vector3.Clamp(seen, box.Min - new Vector3(1e-4f), box.Max + new Vector3(1e-4f)));
            }
        );
        // A box that is far too large would be of no use.
        Assert.InRange(box.Size.Length(), 1, 40);

        Vector3 Point() =>
            new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 4 - new Vector3(2);

        Matrix4x4 Turn() =>
            Matrix4x4.CreateFromYawPitchRoll(Point().X, Point().Y, Point().Z) * Matrix4x4.CreateTranslation(Point());
    }
}
