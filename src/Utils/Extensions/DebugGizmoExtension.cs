/*
 * Draws wireframe shapes by adding straight segments to a DebugLines. WithColor sets the colour
 * around each batch of segments, and larger shapes combine such batches with calls to DrawCircle
 * or DrawCone. Round parts come from Arc, which turns one vector towards another; Sides and
 * Perpendicular supply vectors of matching length for it. Shapes without an extent collapse to
 * points or flat circles, because the helpers return zero vectors for a zero axis. Two further
 * methods list the methods of a type as text.
 */
using System.Numerics;
using Engine.Maths;
using Engine.Physics;
using Engine.Rendering;
using Engine.Transforms;

namespace Pexa.Utils.Extensions;

/// <summary>Draws shapes with debug lines, in white if no colour is given. The current colour of the lines isn't
/// changed.</summary>
public static class DebugGizmoExtension
{
    /// <summary>
    /// CircleStep is in degrees and must divide 360, or circles stay open. CapsuleArc is the number
    /// of segments in a quarter circle.
    /// </summary>
    const int CircleStep = 4,
        CapsuleArc = 25;

    public static void DrawPoint(this DebugLines lines, Vector3 position, float scale = 1, Color? color = null) =>
        WithColor(
            lines,
            color,
            () =>
            {
                // Each line is centred on the position: with a scale of 2 it runs from 1 to -1
                // along its axis.
                foreach (var axis in (ReadOnlySpan<Vector3>)[Vector3.UnitY, Vector3.UnitX, Vector3.UnitZ])
                    lines.Ray(position + axis * (scale * 0.5f), -axis * scale);
            }
        );

    /// <summary>
    /// The identity matrix keeps the box aligned with the world axes.
    /// </summary>
    public static void DrawBounds(this DebugLines lines, Aabb bounds, Color? color = null) =>
        lines.DrawLocalCube(Matrix4x4.Identity, bounds.Extents, color, bounds.Center);

    public static void DrawLocalCube(
        this DebugLines lines,
        in LocalTransform transform,
        Vector3 size,
        Color? color = null,
        Vector3 center = default
    ) => lines.DrawLocalCube(transform.ToMatrix(), size, color, center);

    /// <summary>
    /// Size and centre are in the local space of the matrix, which is applied to the finished
    /// corners.
    /// </summary>
    public static void DrawLocalCube(
        this DebugLines lines,
        Matrix4x4 space,
        Vector3 size,
        Color? color = null,
        Vector3 center = default
    ) =>
        WithColor(
            lines,
            color,
            () =>
            {
                // The bits of a corner say on which side of x, y and z it lies. Drawing only from
                // a clear bit to a set one gives each of the 12 edges once: corner 1 leads to 3
                // and 5.
                for (var corner = 0; corner < 8; corner++)
                for (var axis = 1; axis < 8; axis <<= 1)
                    if ((corner & axis) == 0)
                        lines.Add(Corner(corner), Corner(corner | axis));

                // Corner 5, binary 101, lies at (0.5, -0.5, 0.5) times the size from the centre.
                Vector3 Corner(int bits) =>
                    Vector3.Transform(
                        center + size * new Vector3((bits & 1) - 0.5f, (bits >> 1 & 1) - 0.5f, (bits >> 2) - 0.5f),
                        space
                    );
            }
        );

    /// <param name="up">Normal of the circle's plane; zero means upwards.</param>
    public static void DrawCircle(
        this DebugLines lines,
        Vector3 position,
        float radius,
        Color? color = null,
        Vector3 up = default
    ) =>
        WithColor(
            lines,
            color is { } given && ((Vector4)given).LengthSquared() < 1e-10f ? null : color,
            () =>
            {
                // The normal gets the length of the radius, since Perpendicular keeps that length
                // for the forward vector.
                up = Vector3.Normalize(up.LengthSquared() < 1e-10f ? Vector3.UnitY : up) * radius;
                var forward = Perpendicular(up);
                // The cross product has the length radius², so it is scaled back.
                var right = WithLength(Vector3.Cross(up, forward), radius);
                var last = position + right;
                for (var angle = CircleStep; angle <= 360; angle += CircleStep)
                {
                    // Arc counts in quarter turns and also goes beyond one: 360 degrees is 4,
                    // which closes the circle.
                    var next = position + Arc(right, forward, angle / 90f);
                    lines.Add(last, next);
                    last = next;
                }
            }
        );

    public static void DrawCylinder(
        this DebugLines lines,
        Vector3 start,
        Vector3 end,
        float radius,
        Color? color = null
    )
    {
        var up = WithLength(end - start, radius);
        // The colour goes to each call because a null would draw that circle in white.
        lines.DrawCircle(start, radius, color, up);
        lines.DrawCircle(end, radius, color, -up);
        lines.DrawCircle((start + end) * 0.5f, radius, color, up);
        WithColor(
            lines,
            color,
            () =>
            {
                foreach (var side in Sides(up, radius))
                {
                    lines.Add(start + side, end + side);
                    lines.Ray(start, side);
                    lines.Ray(end, side);
                }
            }
        );
    }

    /// <param name="angle">Angle between the axis and the side, in degrees.</param>
    public static void DrawCone(
        this DebugLines lines,
        Vector3 position,
        Vector3 direction,
        float angle = 45,
        Color? color = null
    )
    {
        var length = direction.Length();
        var opening = angle / 90;
        // Stretches the side lines so that they end in the plane of the base. With 60 degrees and
        // a length of 1 the reach is 2. At 90 degrees the cosine is about 0, so the division is
        // avoided.
        var reach = MathF.Abs(angle - 90) < 1e-3f ? 0 : length / MathF.Cos(angle * Euler.ToRadians);
        WithColor(
            lines,
            color,
            () =>
            {
                foreach (var side in Sides(direction, length))
                    lines.Ray(position, WithLength(Arc(direction, side, opening), reach));
            }
        );
        // The base radius is the distance from the end of the axis to the end of a side line: with
        // 45 degrees and a length of 1 it is 1.
        var radius = (direction - WithLength(Arc(direction, Perpendicular(direction), opening), reach)).Length();
        lines.DrawCircle(position + direction, radius, color, direction);
        lines.DrawCircle(position + direction * 0.5f, radius * 0.5f, color, direction);
    }

    public static void DrawArrow(this DebugLines lines, Vector3 position, Vector3 direction, Color? color = null)
    {
        WithColor(lines, color, () => lines.Ray(position, direction));
        // The head's apex is at the arrow's tip, and it opens backwards over a third of the
        // arrow's length.
        lines.DrawCone(position + direction, direction * -0.333f, 15, color);
    }

    /// <param name="start">Outer end of the capsule, like <paramref name="end"/>.</param>
    public static void DrawCapsule(this DebugLines lines, Vector3 start, Vector3 end, float radius, Color? color = null)
    {
        var up = WithLength(end - start, radius);
        var middle = (start + end) * 0.5f;
        // Start and end include the round caps, so the radius is taken off. A distance of 4 with
        // radius 1 puts the cap centres 1 from the middle. If the distance is below two radii,
        // both centres meet and a sphere remains.
        var half = WithLength(end - start, Math.Max(0, Vector3.Distance(start, end) * 0.5f - radius));
        var low = middle - half;
        var high = middle + half;
        lines.DrawCircle(low, radius, color, up);
        lines.DrawCircle(high, radius, color, -up);
        WithColor(
            lines,
            color,
            () =>
            {
                foreach (var side in Sides(up, radius))
                {
                    lines.Add(low + side, high + side);
                    for (var i = 1; i <= CapsuleArc; i++)
                    {
                        var from = (i - 1f) / CapsuleArc;
                        var to = (float)i / CapsuleArc;
                        // Each arc runs from the side to the pole. Up has the length of the
                        // radius, as the sides have, so the arc stays circular.
                        lines.Add(low + Arc(side, -up, from), low + Arc(side, -up, to));
                        lines.Add(high + Arc(side, up, from), high + Arc(side, up, to));
                    }
                }
            }
        );
    }

    /// <summary>Lists the public methods of an object, one in each line.</summary>
    public static string MethodsOfObject(object obj, bool includeInfo = false) =>
        MethodsOfType(obj.GetType(), includeInfo);

    /// <inheritdoc cref="MethodsOfObject"/>
    public static string MethodsOfType(Type type, bool includeInfo = false) =>
        string.Concat(type.GetMethods().Select(method => $"{(includeInfo ? method : method.Name)}\n"));

    /// <summary>
    /// Draw must add its lines before it returns, as the previous colour is restored right after
    /// it.
    /// </summary>
    static void WithColor(DebugLines lines, Color? color, Action draw)
    {
        var previousColor = lines.Color;
        lines.Color = color ?? Color.White;
        draw();
        lines.Color = previousColor;
    }

    /// <summary>Returns four vectors at right angles to <paramref name="up"/>, a quarter turn apart.</summary>
    static Vector3[] Sides(Vector3 up, float length)
    {
        // A zero axis gives four zero vectors.
        var forward = WithLength(Perpendicular(up), length);
        var right = WithLength(Vector3.Cross(up, forward), length);
        return [right, -right, forward, -forward];
    }

    /// <summary>Returns a point on the quarter circle between two vectors that have the same length and are at right
    /// angles.</summary>
    static Vector3 Arc(Vector3 from, Vector3 to, float quarters)
    {
        // Half a quarter gives 0.707 of each vector, so the length is kept.
        var (sine, cosine) = MathF.SinCos(quarters * MathF.PI / 2);
        return from * cosine + to * sine;
    }

    /// <summary>
    /// A negative length reverses the vector, which DrawCone relies on above 90 degrees.
    /// </summary>
    static Vector3 WithLength(Vector3 vector, float length) => vector.NormalizeOrZero() * length;

    static Vector3 Perpendicular(Vector3 vector)
    {
        // The negated comparison also catches NaN, which a plain "less or equal" would let
        // through.
        if (!(vector.LengthSquared() > Numbers.SmallestNormal))
            return Vector3.Zero;
        EngineMathExtensions.CalculatePerpendicularNormalized(vector, out var across);
        // The result is as long as the input, so both can go straight into Arc.
        return across * vector.Length();
    }
}
