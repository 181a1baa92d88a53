namespace Pexa.Common.Bot.Pathfinding;

/// <summary>Finds links along walls: a jump onto the wall, a run along it, and a jump off it onto another
/// island.</summary>
partial class GraphCreator
{
    /// <summary>In metres: how far ahead of the edge the hero reaches the wall, how far away the wall may be, and how
    /// far the jump off it may lead.</summary>
    const float FirstContact = 2.2f,
        FarthestWall = 4,
        FarthestJumpOff = 6;

    /// <summary>Best distance from the wall at the start, and distance that the hero is carried on after the jump off;
    /// in metres.</summary>
    const float BestDistance = 1.2f,
        CarriedOn = 2.5f;

    /// <summary>Metres; a flight longer than this costs more than a longer run along the wall.</summary>
    const float ShortFlight = 3;

    /// <summary>Heights above the feet: that at which the wall is probed, and that of the hero while running along
    /// it.</summary>
    const float ChestHeight = 1.2f,
        RunHeight = 1.2f;

    /// <summary>The wall must run in the direction that the edge faces: at most this much of its normal may point in
    /// that direction.</summary>
    const float MaxWallSlant = 0.5f;

    const float ShortestRun = 2,
        RunUp = 2;

    /// <summary>Distance inside an island's edge at which a jump starts or lands.</summary>
    const float EdgeMargin = 0.6f;

    const float HighestLanding = 1.5f,
        DeepestLanding = -6;

    /// <summary>Whether a jump off the wall can reach an edge: it must be neither too near, too far, too high nor too
    /// low, must face the jump, and must not be behind the wall.</summary>
    static bool CanJumpOffTo(in Border to, Vector3 toEdge, float rise, Vector3 wallNormal)
    {
        var distance = toEdge.Length();
        var isInReach = distance is >= 1 and <= FarthestJumpOff && rise is >= DeepestLanding and <= HighestLanding;
        var facesJump = Vector3.Dot(toEdge, to.Out) <= -0.3f * distance;
        var isBeforeWall = Vector3.Dot(toEdge, wallNormal) >= -0.2f * distance;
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
            // Look for a wall beside the jump, with nothing in between.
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

            // The best start is about a step from the wall, as the jump can go along the wall from there.
            var distanceError = MathF.Abs(Vector3.Dot(wall.Position - border.Point, normal) + BestDistance);

            // Follow the wall a metre at a time, and try a jump off it at each.
            for (var run = ShortestRun; run <= _settings.WallRunNumberOfRays; run++)
            {
                var jumpOff = contact + along * run;
                if (
                    !IsFree(jumpOff - along, jumpOff)
                    || !FindWall(jumpOff + Vector3.UnitY * ChestHeight, -normal, 1, out _)
                )
                    break;
                foreach (var to in _borders)
                {
                    // After jumping off, the hero is carried on along the wall for a moment.
                    var carriedTo = jumpOff + along * CarriedOn;
                    var toEdge = (to.Point - carriedTo).Horizontal();
                    var distance = toEdge.Length();
                    var rise = to.Point.Y - border.Point.Y;
                    if (to.Area == border.Area || !CanJumpOffTo(to, toEdge, rise, normal))
                        continue;

                    // Keep only the cheapest link between each two islands.
                    var cost =
                        settings.WeightConstant
                        + settings.WeightCoeff * (FirstContact + run + distance * distance / ShortFlight)
                        + _settings.WallRunFirstJumpComplexityCoeff * distanceError
                        + border.Risk
                        + to.Risk;
                    if (best.TryGetValue((border.Area, to.Area), out var known) && known.cost <= cost)
                        continue;
                    var end = to.Point - to.Out * EdgeMargin;
                    if (!IsFree(jumpOff, end + Vector3.UnitY * (RunHeight + 0.5f)))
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
                                new LinkStep(LinkStepType.WallRunToPoint, jumpOff),
                                new LinkStep(LinkStepType.JumpToPoint, end),
                            ],
                        }
                    );
                }
            }
        }

        // Don't add a wall run where a simple jump connects the islands.
        foreach (var ((from, to), (cost, part)) in best.OrderBy(pair => pair.Key))
            if (!_links.Exists(link => link.from == from && link.to == to))
                Add([part], from, to, part.Steps[0].Point, part.Steps[^1].Point, cost);
    }

    /// <summary>Returns the steps up to the take-off. If there is room, the bot runs up in the direction of the wall
    /// run or slide, because both keep the direction in which they begin.</summary>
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
