namespace Pexa.Common.Bot.Pathfinding;

/// <summary>Ways along walls: a jump onto the wall, a run along it, and a jump off it onto the next island.</summary>
partial class GraphCreator
{
    /// <summary>How far ahead of the edge the wall is reached, how far away it may be, and how far the jump off
    /// it carries.</summary>
    const float FirstContact = 2.2f,
        FarthestWall = 4,
        FarthestJumpOff = 6;

    const float BestDistance = 1.2f,
        CarriedOn = 2.5f;

    /// <summary>A longer run is better than a longer flight than this.</summary>
    const float ShortFlight = 3;

    /// <summary>Above the feet: where the wall is felt for, and how high the hero is while it runs.</summary>
    const float ChestHeight = 1.2f,
        RunHeight = 1.2f;

    /// <summary>The wall must run the way the edge looks: at most this much of its normal may point along that way.</summary>
    const float MaxWallSlant = 0.5f;

    const float ShortestRun = 2,
        RunUp = 2;

    /// <summary>How far inside an island's edge a jump starts or lands.</summary>
    const float EdgeMargin = 0.6f;

    const float HighestLanding = 1.5f,
        DeepestLanding = -6;

    /// <summary>Whether a jump off the wall reaches an edge: not too near, far, high or deep, facing the jump, and not behind the wall.</summary>
    static bool CanJumpOffTo(in Border to, Vector3 way, float rise, Vector3 wallNormal)
    {
        var distance = way.Length();
        var isInReach = distance is >= 1 and <= FarthestJumpOff && rise is >= DeepestLanding and <= HighestLanding;
        var facesJump = Vector3.Dot(way, to.Out) <= -0.3f * distance;
        var isBeforeWall = Vector3.Dot(way, wallNormal) >= -0.2f * distance;
        return isInReach && facesJump && isBeforeWall;
    }

    void FindWallRuns()
    {
        var settings = _settings[PathfindLinkType.WallRun];
        var best = new Dictionary<(int, int), (float cost, NavLink part)>();
        foreach (var border in _borders)
        foreach (
            var side in (ReadOnlySpan<Vector3>)
                [new Vector3(border.Out.Z, 0, -border.Out.X), new Vector3(-border.Out.Z, 0, border.Out.X)]
        )
        {
            // Look for a wall beside the jump, and a free way onto it.
            var chest = border.Point + border.Out * FirstContact + Vector3.UnitY * (RunHeight + ChestHeight);
            if (
                !FindWall(chest, side, FarthestWall, out var wall)
                || MathF.Abs(Vector3.Dot(wall.SurfaceNormal, border.Out)) > MaxWallSlant
            )
                continue;
            var normal = wall.SurfaceNormal.Horizontal().NormalizeOrZero();
            var along = (border.Out - normal * Vector3.Dot(border.Out, normal)).NormalizeOrZero();
            var contact = (wall.Position + normal * _settings.WallRunOnWallDistance) with
            {
                Y = border.Point.Y + RunHeight,
            };
            if (!IsFree(border.Point + Vector3.UnitY * RunHeight / 2, contact))
                continue;

            // Best is a start about a step from the wall: from there the jump goes along it.
            var beside = MathF.Abs(Vector3.Dot(wall.Position - border.Point, normal) + BestDistance);

            // Follow the wall a metre at a time, and try a jump off it at each.
            for (var run = ShortestRun; run <= _settings.WallRunNumberOfRays; run++)
            {
                var at = contact + along * run;
                if (!IsFree(at - along, at) || !FindWall(at + Vector3.UnitY * ChestHeight, -normal, 1, out _))
                    break;
                foreach (var to in _borders)
                {
                    // Who jumps off goes on ahead for a while.
                    var off = at + along * CarriedOn;
                    var way = (to.Point - off).Horizontal();
                    var distance = way.Length();
                    var rise = to.Point.Y - border.Point.Y;
                    if (to.Area == border.Area || !CanJumpOffTo(to, way, rise, normal))
                        continue;

                    // Keep the cheapest way between each two islands.
                    var cost =
                        settings.WeightConstant
                        + settings.WeightCoeff * (FirstContact + run + distance * distance / ShortFlight)
                        + _settings.WallRunFirstJumpComplexityCoeff * beside
                        + border.Risk
                        + to.Risk;
                    if (best.TryGetValue((border.Area, to.Area), out var known) && known.cost <= cost)
                        continue;
                    var end = to.Point - to.Out * EdgeMargin;
                    if (!IsFree(at, end + Vector3.UnitY * (RunHeight + 0.5f)))
                        continue;
                    best[(border.Area, to.Area)] = (
                        cost,
                        new NavLink
                        {
                            Wall = -normal,
                            AlongWall = along,
                            Steps =
                            [
                                .. RunUpTo(border.Point - border.Out * EdgeMargin, along, border.Area),
                                new LinkStep(LinkStepType.JumpToPoint, contact),
                                new LinkStep(LinkStepType.WallRunToPoint, at),
                                new LinkStep(LinkStepType.JumpToPoint, end),
                            ],
                        }
                    );
                }
            }
        }

        // Where a jump alone will do, nobody runs up walls.
        foreach (var ((from, to), (cost, part)) in best.OrderBy(pair => pair.Key))
            if (!_links.Exists(link => link.from == from && link.to == to))
                Add([part], from, to, part.Steps[0].Point, part.Steps[^1].Point, cost);
    }

    /// <summary>Where there is room, the last steps before a wall run or a slide go its way: both keep the direction they begin with.</summary>
    LinkStep[] RunUpTo(Vector3 takeOff, Vector3 along, int area)
    {
        var start = takeOff - along * RunUp;
        return AreaAt(start, 0.2f) == area && IsFree(start, takeOff)
            ? [new(LinkStepType.NavMeshToPoint, start), new(LinkStepType.WalkToPoint, takeOff)]
            : [new(LinkStepType.NavMeshToPoint, takeOff)];
    }

    bool FindWall(Vector3 from, Vector3 direction, float distance, out RayHit wall) =>
        _physics.CastRay(from, from + direction * distance, _filter, out wall, QueryInteraction.IgnoreTriggers)
        && MathF.Abs(wall.SurfaceNormal.Y) < 0.25f;
}
