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

/// <summary>How much bots shun a kind of link: its length counts <see cref="WeightCoeff"/> times, and
/// <see cref="WeightConstant"/> comes on top, in metres of plain running.</summary>
public struct PathfindLinkTypeSettings
{
    public PathfindLinkType Type;
    public float WeightConstant;
    public float WeightCoeff;
    public float MaxDistance;
}

public sealed class GraphCreatorSettings
{
    /// <summary>How much the depth of a drop counts beside the way ahead.</summary>
    public float WalkDownAngleCoeff { get; set; } = 1;

    /// <summary>The wall is felt for so many times, each a metre on: no run is longer.</summary>
    public int WallRunNumberOfRays { get; set; } = 9;

    /// <summary>How near to a wall one runs along it.</summary>
    public float WallRunOnWallDistance { get; set; } = 0.45f;

    /// <summary>How much it counts to begin farther from the wall than is best, or nearer.</summary>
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

/// <summary>What the hero is capable of; links ask no more. Metres and seconds.</summary>
public sealed class GraphCreatorData
{
    public float JumpSpeed { get; init; }
    public float Gravity { get; init; }
    public float RunSpeed { get; init; }

    /// <summary>How far above its feet a jumping hero still gets hold of an edge.</summary>
    public float PullUpHeight { get; init; }
    public float Radius { get; init; }
    public float Height { get; init; }

    /// <summary>How long a jump lasts that ends so much higher than it began; below 0 when it doesn't get there.</summary>
    public float FlightTime(float rise)
    {
        var square = JumpSpeed * JumpSpeed - 2 * Gravity * rise;
        return square < 0 ? -1 : (JumpSpeed + MathF.Sqrt(square)) / Gravity;
    }

    public float JumpHeight => JumpSpeed * JumpSpeed / (2 * Gravity);

    /// <summary>Height above the start of a jump.</summary>
    public float HeightAt(float time) => JumpSpeed * time - Gravity * time * time / 2;
}

/// <summary>A link that the level's author knows of.</summary>
public sealed class GraphCreatorNavLink(NavLink[] navLinks)
{
    public NavLink[] NavLinks => navLinks;
    public IEnumerable<LinkStep> Steps => navLinks.SelectMany(part => part.Steps);
    public Vector3 Start => navLinks[0].Steps[0].Point;
    public Vector3 End => navLinks[^1].Steps[^1].Point;
}
