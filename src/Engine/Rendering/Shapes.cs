using System.Numerics;
using Engine.Modeling;

namespace Engine.Rendering;

/// <summary>Makes meshes of simple, toy-like bodies with soft edges. Small ones have few sides.</summary>
public static class Shapes
{
    /// <summary>A box whose edges are rounded off.</summary>
    public static Mesh Box(Vector3 size, Vector3 center = default, float round = 0.08f)
    {
        round = Math.Min(round, Math.Min(size.X, Math.Min(size.Y, size.Z)) * 0.49f);
        var mesh = new MeshBuilder();
        // The upright edges are rounder than those at the top and bottom, which makes the box look like moulded
        // plastic.
        var corner = Math.Min(round * 1.8f, Math.Min(size.X, size.Z) * 0.49f);
        Solids.Raise(
            mesh,
            Outline.Rectangle(size.X, size.Z, corner, Steps(corner)),
            -size.Y / 2,
            size.Y / 2,
            round,
            Steps(round)
        );
        return mesh.Moved(center).Build("Box");
    }

    /// <summary>Turns an outline around the Y axis. Its points are (radius, height), from the bottom up. Corners are
    /// rounded.</summary>
    public static Mesh Lathe(ReadOnlySpan<Vector2> outline, int sides = 20, string name = "Lathe", float round = 0.08f)
    {
        var mesh = new MeshBuilder();
        Solids.Turn(mesh, Outline.Round(outline.ToArray(), round, Steps(round), closed: false), sides);
        return mesh.Build(name);
    }

    /// <summary>A cylinder that stands on the origin. With <paramref name="top"/> it has another radius
    /// there.</summary>
    public static Mesh Cylinder(float radius, float height, float round = 0.08f, float? top = null) =>
        Lathe(
            [new(0, 0), new(radius, 0), new(top ?? radius, height), new(0, height)],
            Sides(Math.Max(radius, top ?? 0)),
            "Cylinder",
            Math.Min(round, height * 0.49f)
        );

    /// <summary>A sphere that stands on the origin.</summary>
    public static Mesh Sphere(float radius) => Capsule(radius, radius * 2, "Sphere");

    /// <summary>An upright capsule that stands on the origin.</summary>
    public static Mesh Capsule(float radius, float height, string name = "Capsule")
    {
        var sides = Sides(radius);
        var rings = Math.Max(3, sides / 4) * 2;
        var middle = Math.Max(0, height - radius * 2);
        var normals = Enumerable
            .Range(0, rings + 2)
            .Select(i => MathF.SinCos((i > rings / 2 ? i - 1 : i) * MathF.PI / rings))
            .Select(turn => new Vector2(turn.Sin, -turn.Cos))
            .ToArray();
        var points = normals
            .Select((normal, i) => normal * radius + new Vector2(0, radius + (i > rings / 2 ? middle : 0)))
            .ToArray();
        var mesh = new MeshBuilder();
        Solids.Turn(mesh, new Outline(points, normals, closed: false), sides);
        return mesh.Build(name);
    }

    /// <summary>A ring around the Z axis that stands on the origin.</summary>
    public static Mesh Ring(float radius, float thickness)
    {
        var mesh = new MeshBuilder();
        var circle = Outline.Circle(thickness, Sides(thickness));
        Solids.Turn(
            mesh,
            new Outline(
                [.. circle.Points.Select(point => point + new Vector2(radius, 0))],
                circle.Normals,
                closed: true
            ),
            Sides(radius + thickness)
        );
        return mesh.Turned(Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2))
            .Moved(new Vector3(0, radius + thickness, 0))
            .Build("Ring", 0);
    }

    /// <summary>Extends an outline in Y and Z along X. The outline may bend inwards.</summary>
    public static Mesh Prism(ReadOnlySpan<Vector2> outline, float width, float round = 0.08f)
    {
        var mesh = new MeshBuilder();
        // It is made lying down, then set upright: x becomes y, and up becomes x.
        Solids.Raise(
            mesh,
            Outline.Round(outline.ToArray(), round, Steps(round), sharpest: 0.9f),
            -width / 2,
            width / 2,
            round * 0.7f,
            Steps(round)
        );
        return mesh.Map(point => new Vector3(point.Y, point.X, point.Z)).Build("Prism");
    }

    /// <summary>Raises a flat outline in X and Z from the ground, for stars, arrows and letters.</summary>
    public static Mesh Plate(ReadOnlySpan<Vector2> outline, float height, float round = 0.08f, string name = "Plate")
    {
        var mesh = new MeshBuilder();
        Solids.Raise(
            mesh,
            Outline.Round(outline.ToArray(), round * 1.5f, Steps(round)),
            0,
            height,
            round,
            Steps(round)
        );
        return mesh.Build(name);
    }

    public static Mesh Star(float radius, float height, int points = 5, float inner = 0.52f, float round = 0.08f)
    {
        var corners = Enumerable
            .Range(0, points * 2)
            .Select(i =>
                MathF.SinCos(i * MathF.PI / points) is var (sin, cos)
                    ? new Vector2(sin, cos) * (i % 2 == 0 ? radius : radius * inner)
                    : default
            )
            .ToArray();
        return Plate(corners, height, round, "Star");
    }

    /// <summary>A round rod along a smooth path through the points.</summary>
    public static Mesh Pipe(IReadOnlyList<Vector3> path, float radius, bool closed = false)
    {
        var mesh = new MeshBuilder();
        Solids.Sweep(mesh, Outline.Circle(radius, Sides(radius)), Solids.Smooth(path, closed), closed);
        return mesh.Build("Pipe", 0);
    }

    /// <summary>A road along a smooth path. Its surface goes through the points.</summary>
    public static Mesh Road(
        IReadOnlyList<Vector3> path,
        float width,
        float thickness,
        bool closed = false,
        float round = 0.08f
    )
    {
        var mesh = new MeshBuilder();
        var outline = Outline.Rectangle(width, thickness, Math.Min(round, thickness * 0.49f), Steps(round));
        Solids.Sweep(
            mesh,
            new Outline(
                [.. outline.Points.Select(point => point - new Vector2(0, thickness / 2))],
                outline.Normals,
                true
            ),
            Solids.Smooth(path, closed),
            closed
        );
        return mesh.Build("Road", 0);
    }

    /// <summary>Number of steps that a rounded edge is made of.</summary>
    static int Steps(float round) =>
        round < 0.06f ? 1
        : round < 0.4f ? 2
        : 3;

    /// <summary>Number of sides that a circle needs, so that it is flattened by no more than about two
    /// centimetres.</summary>
    static int Sides(float radius) =>
        Math.Clamp((int)(MathF.PI / MathF.Acos(1 - 0.02f / Math.Max(radius, 0.04f)) / 2 + 0.5f) * 2, 6, 40);
}
