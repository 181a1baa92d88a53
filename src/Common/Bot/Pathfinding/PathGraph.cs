using Engine.Rendering;

namespace Pexa.Common.Bot.Pathfinding;

public enum LinkStepType
{
    /// <summary>Straight at the point.</summary>
    WalkToPoint,

    /// <summary>Over the ground, round whatever is in the way.</summary>
    NavMeshToPoint,

    /// <summary>With a jump at the beginning.</summary>
    JumpToPoint,

    /// <summary>Along a wall.</summary>
    WallRunToPoint,

    /// <summary>Sliding, under something low.</summary>
    SlideToPoint,
}

public enum LinkTraversalCheckMode
{
    /// <summary>Always open.</summary>
    None,

    /// <summary>Open while there is ground at all points.</summary>
    SamplePosition,
}

/// <summary>Where a step ends, and how one gets there.</summary>
public readonly record struct LinkStep(LinkStepType Type, Vector3 Point);

/// <summary>A part of a link: steps to be done without a stop.</summary>
public sealed class NavLink
{
    public required LinkStep[] Steps { get; init; }
    public LinkTraversalCheckMode TraversalCheckMode { get; init; }

    /// <summary>All steps may be done so far to either side, so that not everybody jumps from one point.</summary>
    public float Spread { get; init; }

    /// <summary>Into the wall that is run along; zero where there is none.</summary>
    public Vector3 Wall { get; init; }

    /// <summary>The way one runs there.</summary>
    public Vector3 AlongWall { get; init; }

    /// <summary>A jump onto a rope or a rail; the last step is the landing behind its end.</summary>
    public bool IsRide { get; init; }
}

/// <summary>A way from one island to another.</summary>
public sealed class PathGraphLink
{
    public required NavLink[] NavLinks { get; init; }
    public float[] Costs { get; init; } = [];

    public void DebugDraw(DebugLines lines, Color color, float duration = 0)
    {
        foreach (var part in NavLinks)
            for (var i = 1; i < part.Steps.Length; i++)
            {
                var from = part.Steps[i - 1].Point;
                lines.DebugArrow(from + PathfindingConstants.DrawnAbove, part.Steps[i].Point - from, color, duration);
            }
    }
}

/// <summary>An island of the ground, with the best way to it from each other one.</summary>
public sealed class PathGraphArea
{
    /// <summary>Its place in the list of areas.</summary>
    public required int MyId { get; init; }
    public required Vector3 PointWithin { get; init; }
    public List<PathGraphLink> linksFormMe { get; } = [];
    public List<PathGraphLink> linksToMe { get; } = [];

    /// <summary>By the area where one starts: the length of the whole way.</summary>
    public float[] Costs { get; set; } = [];

    /// <summary>By the area where one starts: the first link of the way; null when there is none.</summary>
    public PathGraphLink?[] PathStarts { get; set; } = [];

    public void DebugDraw(DebugLines lines, Color color, float duration = 0) =>
        lines.DrawNumber(PointWithin + PathfindingConstants.DrawnAbove, MyId, color, duration, size: 1.2f);
}

/// <summary>The islands of a level and all ways between them.</summary>
public sealed class GraphSceneBehaviour
{
    public List<PathGraphLink> Graph { get; } = [];
    public List<PathGraphArea> Areas { get; } = [];

    /// <summary>The ways over ropes and rails, also those that begin and end on one island.</summary>
    public List<PathGraphLink> Rides { get; } = [];
}
