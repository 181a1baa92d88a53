using Engine.Rendering;

namespace Pexa.Common.Bot.Pathfinding;

public enum LinkStepType
{
    /// <summary>Straight towards the point.</summary>
    WalkToPoint,

    /// <summary>Over the navigation mesh, around obstacles.</summary>
    NavMeshToPoint,

    /// <summary>By a jump at the beginning of the step.</summary>
    JumpToPoint,

    /// <summary>Along a wall.</summary>
    WallRunToPoint,

    /// <summary>By sliding, under something low.</summary>
    SlideToPoint,
}

public enum LinkTraversalCheckMode
{
    /// <summary>Always open.</summary>
    None,

    /// <summary>Open while there is ground at all points.</summary>
    SamplePosition,
}

/// <summary>A step of a link: the point where it ends, and how the bot moves there.</summary>
public readonly record struct LinkStep(LinkStepType Type, Vector3 Point);

/// <summary>A part of a link. Its steps are taken without a stop.</summary>
public sealed class NavLink
{
    public required LinkStep[] Steps { get; init; }
    public LinkTraversalCheckMode TraversalCheckMode { get; init; }

    /// <summary>Metres by which the steps may be shifted to either side, so that not all bots jump from one
    /// point.</summary>
    public float Spread { get; init; }

    /// <summary>Direction into the wall of a wall run; zero if there is none.</summary>
    public Vector3 Wall { get; init; }

    /// <summary>Direction of the run along the wall.</summary>
    public Vector3 AlongWall { get; init; }

    /// <summary>Whether this is a jump onto a rope or a rail. The last step is then the landing behind its
    /// end.</summary>
    public bool IsRide { get; init; }
}

/// <summary>A link from one island to another.</summary>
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

/// <summary>An island of the navigation mesh, with the best routes to it from all others.</summary>
public sealed class PathGraphArea
{
    /// <summary>Index of this area in the list of areas.</summary>
    public required int MyId { get; init; }
    public required Vector3 PointWithin { get; init; }
    public List<PathGraphLink> linksFormMe { get; } = [];
    public List<PathGraphLink> linksToMe { get; } = [];

    /// <summary>Length of the whole route to this area, by the index of the area where it starts.</summary>
    public float[] Costs { get; set; } = [];

    /// <summary>First link of the route to this area, by the index of the area where it starts; null if there is no
    /// route.</summary>
    public PathGraphLink?[] PathStarts { get; set; } = [];

    public void DebugDraw(DebugLines lines, Color color, float duration = 0) =>
        lines.DrawNumber(PointWithin + PathfindingConstants.DrawnAbove, MyId, color, duration, size: 1.2f);
}

/// <summary>The islands of a level, and all links between them.</summary>
public sealed class GraphSceneBehaviour
{
    public List<PathGraphLink> Graph { get; } = [];
    public List<PathGraphArea> Areas { get; } = [];

    /// <summary>The links along ropes and rails, including those that begin and end on the same island.</summary>
    public List<PathGraphLink> Rides { get; } = [];
}
