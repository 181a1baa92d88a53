/*
 * Turns short lists of lengths into meshes and colliders. ShapeTrait.Build reads and checks the
 * list, then calls MakeMesh and, for solid shapes, MakeCollider of the derived trait. Both get the
 * same lengths, in the order that Lengths names them, and must place the body alike, or it would
 * be felt elsewhere than it is seen. Order 0 lets the traits below 0 fill in the style first.
 */
using System.Numerics;
using Engine.Content;
using Engine.Physics;
using Engine.Rendering;
using Engine.Transforms;
using Newtonsoft.Json.Linq;

namespace Engine.Scenes.Authored;

/// <summary>Base of the traits for simple bodies, which are written as a list of lengths. They stand on the object's
/// position.</summary>
abstract class ShapeTrait : SceneTrait
{
    public sealed override int Order => 0;

    /// <summary>The names of the lengths, separated by commas, for error messages.</summary>
    protected abstract string Lengths { get; }

    /// <summary>The least number of lengths; the others may be left out.</summary>
    protected virtual int MinCount => Lengths.Split(',').Length;

    public sealed override void Build(AuthoredObject target, JToken value)
    {
        // A single number counts as a list of one, so a sphere can be written as 2 or as [2].
        var lengths = value is JArray ? target.Read<float[]>(value) : [target.Read<float>(value)];
        // The check is !(length > 0) rather than length <= 0 because it also refuses NaN. MakeMesh
        // and MakeCollider can therefore rely on the count and on positive values.
        if (
            lengths.Length < MinCount
            || lengths.Length > Lengths.Split(',').Length
            || lengths.Any(length => !(length > 0))
        )
            throw new ContentException($"'{Name}' is written as [{Lengths}], all above 0.");
        var style = target.Style;
        // The key holds all that MakeMesh depends on: the trait, the lengths and the rounding. A
        // mesh that depended on anything more would need that in the key as well.
        var mesh = target.Shared((Name, string.Join(' ', lengths), style.Round), () => MakeMesh(lengths, style.Round));
        // A shape that isn't solid is still drawn, but has no collider.
        target.AddShape(style.Solid ? MakeCollider(lengths, style, mesh) : null, mesh, RigidTransform.Identity);
    }

    protected abstract Mesh MakeMesh(float[] lengths, float round);

    /// <summary>
    /// By default the collider is the convex hull of the mesh, which fills notches and holes.
    /// Shapes that need those open must override this.
    /// </summary>
    protected virtual Collider MakeCollider(float[] lengths, in ShapeStyle style, Mesh mesh) =>
        Collider.Convex([.. mesh.Vertices.Select(vertex => vertex.Position)], style.Filter, style.Surface);
}

sealed class BoxTrait : ShapeTrait
{
    protected override string Lengths => "width, height, depth";

    protected override Mesh MakeMesh(float[] lengths, float round) => Shapes.Box(Size(lengths), Center(lengths), round);

    protected override Collider MakeCollider(float[] lengths, in ShapeStyle style, Mesh mesh) =>
        Collider.Box(new BoxGeometry(Center(lengths), Size(lengths)), style.Filter, style.Surface);

    static Vector3 Size(float[] lengths) => new(lengths[0], lengths[1], lengths[2]);

    /// <summary>
    /// Half the height lifts the box onto the object's position: [2, 3, 4] reaches from y = 0 to y
    /// = 3.
    /// </summary>
    static Vector3 Center(float[] lengths) => new(0, lengths[1] / 2, 0);
}

/// <summary>A slab to walk on. Its top is at the object's position.</summary>
sealed class FloorTrait : ShapeTrait
{
    protected override string Lengths => "width, depth, thickness";
    protected override int MinCount => 2;

    protected override Mesh MakeMesh(float[] lengths, float round) => Shapes.Box(Size(lengths), Center(lengths), round);

    protected override Collider MakeCollider(float[] lengths, in ShapeStyle style, Mesh mesh) =>
        Collider.Box(new BoxGeometry(Center(lengths), Size(lengths)), style.Filter, style.Surface);

    static float Thickness(float[] lengths) => lengths.Length > 2 ? lengths[2] : 1;

    /// <summary>
    /// The list has the depth before the thickness, but the vector needs the thickness as y. [10,
    /// 6] gives (10, 1, 6) with the centre at y = -0.5, so the top is at 0.
    /// </summary>
    static Vector3 Size(float[] lengths) => new(lengths[0], Thickness(lengths), lengths[1]);

    static Vector3 Center(float[] lengths) => new(0, -Thickness(lengths) / 2, 0);
}

/// <summary>A wedge that rises in the direction that the object faces.</summary>
sealed class RampTrait : ShapeTrait
{
    protected override string Lengths => "width, height, depth";

    /// <summary>
    /// In this outline the first coordinate is the height and the second the depth, matching the
    /// corners of the collider below.
    /// </summary>
    protected override Mesh MakeMesh(float[] lengths, float round) =>
        Shapes.Prism(
            [new(0, -lengths[2] / 2), new(0, lengths[2] / 2), new(lengths[1], lengths[2] / 2)],
            lengths[0],
            round
        );

    // The collider has no round edges, since they would only make casts slower.
    protected override Collider MakeCollider(float[] lengths, in ShapeStyle style, Mesh mesh)
    {
        var x = lengths[0] / 2;
        var y = lengths[1];
        var z = lengths[2] / 2;
        // Four corners lie on the ground and two are raised at positive z. [2, 1, 4] has its upper
        // edge at y = 1, z = 2.
        return Collider.Convex(
            [new(-x, 0, -z), new(x, 0, -z), new(-x, 0, z), new(x, 0, z), new(-x, y, z), new(x, y, z)],
            style.Filter,
            style.Surface
        );
    }
}

sealed class CylinderTrait : ShapeTrait
{
    protected override string Lengths => "radius, height";

    protected override Mesh MakeMesh(float[] lengths, float round) => Shapes.Cylinder(lengths[0], lengths[1], round);

    protected override Collider MakeCollider(float[] lengths, in ShapeStyle style, Mesh mesh) =>
        Collider.Cylinder(
            new CylinderGeometry(new Vector3(0, lengths[1] / 2, 0), lengths[1], lengths[0]),
            style.Filter,
            style.Surface
        );
}

sealed class ConeTrait : ShapeTrait
{
    protected override string Lengths => "radius below, radius above, height";

    /// <summary>
    /// The height is third in the list but second for Cylinder, which takes the upper radius last.
    /// </summary>
    protected override Mesh MakeMesh(float[] lengths, float round) =>
        Shapes.Cylinder(lengths[0], lengths[2], round, lengths[1]);

    protected override Collider MakeCollider(float[] lengths, in ShapeStyle style, Mesh mesh) =>
        Collider.Convex(
            [
                .. Enumerable
                    .Range(0, 24)
                    .Select(i =>
                    {
                        // The 24 points form two rings of 12. The integer division gives points 2n
                        // and 2n + 1 the same angle, n * 30 degrees.
                        var (sin, cos) = MathF.SinCos(i / 2 * MathF.Tau / 12);
                        // Even points are on the lower ring, odd ones on the upper. Point 7 has n
                        // = 3, so 90 degrees, and lies at (upper radius, height, 0).
                        return new Vector3(sin * lengths[i % 2], i % 2 * lengths[2], cos * lengths[i % 2]);
                    }),
            ],
            style.Filter,
            style.Surface
        );
}

/// <summary>An upright capsule.</summary>
sealed class CapsuleTrait : ShapeTrait
{
    protected override string Lengths => "radius, height";

    protected override Mesh MakeMesh(float[] lengths, float round) => Shapes.Capsule(lengths[0], lengths[1]);

    /// <summary>
    /// The two points are the centres of the round ends, one radius inside the full height. [0.5,
    /// 2] has them at y = 0.5 and 1.5. If the height is below two radii, Max puts both at the same
    /// place, which leaves a sphere.
    /// </summary>
    protected override Collider MakeCollider(float[] lengths, in ShapeStyle style, Mesh mesh) =>
        Collider.Capsule(
            new CapsuleGeometry(
                new Vector3(0, lengths[0], 0),
                new Vector3(0, Math.Max(lengths[0], lengths[1] - lengths[0]), 0),
                lengths[0]
            ),
            style.Filter,
            style.Surface
        );
}

/// <summary>A flat star that lies on the ground.</summary>
sealed class StarTrait : ShapeTrait
{
    /// <summary>
    /// The collider is the inherited hull, so the gaps between the star's points are solid.
    /// </summary>
    protected override string Lengths => "radius, height";

    protected override Mesh MakeMesh(float[] lengths, float round) => Shapes.Star(lengths[0], lengths[1], round: round);
}

sealed class SphereTrait : ShapeTrait
{
    protected override string Lengths => "radius";

    protected override Mesh MakeMesh(float[] lengths, float round) => Shapes.Sphere(lengths[0]);

    protected override Collider MakeCollider(float[] lengths, in ShapeStyle style, Mesh mesh) =>
        Collider.Sphere(new SphereGeometry(new Vector3(0, lengths[0], 0), lengths[0]), style.Filter, style.Surface);
}

/// <summary>An upright ring to go through.</summary>
sealed class RingTrait : ShapeTrait
{
    protected override string Lengths => "radius, thickness";

    protected override Mesh MakeMesh(float[] lengths, float round) => Shapes.Ring(lengths[0], lengths[1]);

    /// <summary>
    /// The triangles themselves are used, since a hull would close the hole.
    /// </summary>
    protected override Collider MakeCollider(float[] lengths, in ShapeStyle style, Mesh mesh) =>
        Collider.Mesh([.. mesh.Vertices.Select(vertex => vertex.Position)], mesh.Indices, style.Filter, style.Surface);
}
