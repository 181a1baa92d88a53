/*
 * Builds bodies that run along a list of points. Build checks the points, lets the derived trait
 * make a mesh from them, and uses that mesh both for display and, triangle by triangle, for
 * collisions. Order 0 puts this after the traits below 0, whose settings it reads from the
 * target's style.
 */
using System.Numerics;
using Engine.Content;
using Engine.Physics;
using Engine.Rendering;
using Engine.Transforms;

namespace Engine.Scenes.Authored;

/// <summary>Base of the traits for bodies that follow a smooth path through points.</summary>
abstract class PathTrait<T> : SceneTrait<T>
    where T : PathTrait<T>.Path
{
    public class Path
    {
        public Vector3[] Points { get; set; } = [];
        public bool Closed { get; set; }
    }

    public sealed override int Order => 0;

    protected sealed override void Build(AuthoredObject target, T value)
    {
        // Points is empty by default, so leaving it out ends here too.
        if (value.Points.Length < 2)
            throw new ContentException("At least two points are needed.");
        var mesh = MakeMesh(value, target.Style.Round);
        target.AddShape(
            Collider.Mesh(
                [.. mesh.Vertices.Select(vertex => vertex.Position)],
                mesh.Indices,
                target.Style.Filter,
                target.Style.Surface
            ),
            mesh,
            RigidTransform.Identity
        );
    }

    protected abstract Mesh MakeMesh(T value, float round);
}

/// <summary>A path to walk on, such as a bridge, a slide or a spiral. The points are on its surface.</summary>
sealed class RoadTrait : PathTrait<RoadTrait.Road>
{
    public sealed class Road : Path
    {
        public float Width { get; set; } = 4;
        public float Thickness { get; set; } = 0.5f;
    }

    protected override Mesh MakeMesh(Road value, float round) =>
        Shapes.Road(value.Points, value.Width, value.Thickness, value.Closed, round);
}

sealed class PipeTrait : PathTrait<PipeTrait.Pipe>
{
    public sealed class Pipe : Path
    {
        public float Radius { get; set; } = 0.15f;
    }

    /// <summary>
    /// The rounding isn't passed on, so that setting has no effect on pipes.
    /// </summary>
    protected override Mesh MakeMesh(Pipe value, float round) => Shapes.Pipe(value.Points, value.Radius, value.Closed);
}
