namespace Pexa.Common.Bot.Pathfinding;

public enum PathfindLinkType
{
    Jump,
    PullUp,
    WallRun,
    WalkDown,
    Dynamic,
    Zipline,
    Slide,
}

/// <summary>Cost of a kind of link: its length times <see cref="WeightCoeff"/>, plus <see cref="WeightConstant"/>, in
/// metres of plain running.</summary>
public struct PathfindLinkTypeSettings
{
    public PathfindLinkType Type;
    public float WeightConstant;
    public float WeightCoeff;
    public float MaxDistance;
}

public sealed class GraphCreatorSettings
{
    /// <summary>Cost of a metre that a drop goes down, compared with a metre that it goes ahead.</summary>
    public float WalkDownAngleCoeff { get; set; } = 1;

    /// <summary>Number of times that a wall is probed, each a metre further. So it is also the maximum length of a wall
    /// run.</summary>
    public int WallRunNumberOfRays { get; set; } = 9;

    /// <summary>Distance between the hero and the wall during a wall run.</summary>
    public float WallRunOnWallDistance { get; set; } = 0.45f;

    /// <summary>Cost of each metre by which the start is nearer to the wall or farther away than is best.</summary>
    public float WallRunFirstJumpComplexityCoeff { get; set; } = 2;
    public List<PathfindLinkTypeSettings> LinkSettings { get; set; } = [];

    public PathfindLinkTypeSettings this[PathfindLinkType type]
    {
        get
        {
            foreach (var settings in LinkSettings)
                if (settings.Type == type)
                    return settings;
            return new PathfindLinkTypeSettings { Type = type, WeightCoeff = 1 };
        }
    }
}

/// <summary>The abilities of the hero, which links may not exceed. In metres and seconds.</summary>
public sealed class GraphCreatorData
{
    public float JumpSpeed { get; init; }
    public float Gravity { get; init; }
    public float RunSpeed { get; init; }

    /// <summary>Height above the feet at which a jumping hero can still grab an edge.</summary>
    public float PullUpHeight { get; init; }
    public float Radius { get; init; }
    public float Height { get; init; }

    /// <summary>Duration of a jump that ends `rise` metres higher than it began; below 0 if it can't get that
    /// high.</summary>
    public float FlightTime(float rise)
    {
        var square = JumpSpeed * JumpSpeed - 2 * Gravity * rise;
        return square < 0 ? -1 : (JumpSpeed + MathF.Sqrt(square)) / Gravity;
    }

    public float JumpHeight => JumpSpeed * JumpSpeed / (2 * Gravity);

    /// <summary>Height above the start at a time after the jump.</summary>
    public float HeightAt(float time) => JumpSpeed * time - Gravity * time * time / 2;
}

/// <summary>A link that the level's author has drawn.</summary>
public sealed class GraphCreatorNavLink(NavLink[] navLinks)
{
    public NavLink[] NavLinks => navLinks;
    public IEnumerable<LinkStep> Steps => navLinks.SelectMany(part => part.Steps);
    public Vector3 Start => navLinks[0].Steps[0].Point;
    public Vector3 End => navLinks[^1].Steps[^1].Point;
}
