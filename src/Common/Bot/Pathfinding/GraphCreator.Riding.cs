using Engine.Navigation;
using Engine.Splines;

namespace Pexa.Common.Bot.Pathfinding;

/// <summary>A platform that carries heroes. Holds its navigation mesh, in its own space, and the poses at which it
/// stops.</summary>
public sealed record RidablePlatform(NavMeshData Ground, RigidTransform[] Stops);

/// <summary>A spline that heroes ride: a rope, from which they hang, or a rail, on which they slide.</summary>
public sealed record RidableLine(Spline Spline, bool IsRail);

/// <summary>Finds links that use moving things: platforms from stop to stop, and ropes and rails from end to
/// end.</summary>
partial class GraphCreator
{
    /// <summary>Metres from the edge at which a hero stands safely on a platform.</summary>
    const float OnBoard = 1.3f;

    /// <summary>Cost of waiting for a platform, and cost factor of riding on it, in metres of running.</summary>
    const float Waiting = 10,
        RidingCoeff = 2;

    /// <summary>Metres along a rope or rail at which the jump onto it is aimed.</summary>
    const float OntoLine = 2;

    /// <summary>A point at which a platform, at one of its stops, meets an island. Shore is on the island, Deck on the
    /// platform.</summary>
    readonly record struct Pier(int Area, int Stop, Vector3 Shore, Vector3 Deck, float Distance);

    void FindPlatformLinks(RidablePlatform platform)
    {
        var piers = new Dictionary<(int area, int stop), Pier>();
        for (var stop = 0; stop < platform.Stops.Length; stop++)
        {
            var pose = platform.Stops[stop];
            for (var polygon = 0; polygon < platform.Ground.PolygonCount; polygon++)
                foreach (var (left, right) in platform.Ground.Borders(polygon))
                {
                    var along = Vector3.Transform(right - left, pose.rot);
                    var outwards = new Vector3(-along.Z, 0, along.X).NormalizeOrZero();
                    var edge = pose.Apply((left + right) / 2);
                    foreach (var shore in _borders)
                    {
                        // If the platform's edge runs along the shore, the crossing goes straight across.
                        var room = MathF.Max(0, along.Length() / 2 - 0.5f);
                        var crossing =
                            edge
                            + along.NormalizeOrZero()
                                * Math.Clamp(Vector3.Dot(shore.Point - edge, along.NormalizeOrZero()), -room, room);
                        var toShore = (shore.Point - crossing).Horizontal();
                        var distance = toShore.Length();
                        var rise = MathF.Abs(shore.Point.Y - crossing.Y);
                        if (
                            distance > 4
                            || rise > 1
                            || distance > 0.3f && Vector3.Dot(toShore, outwards) < 0.5f * distance
                            || Vector3.Dot(shore.Out, outwards) > -0.3f
                        )
                            continue;
                        var length = distance + rise + shore.Risk;
                        if (piers.TryGetValue((shore.Area, stop), out var known) && known.Distance <= length)
                            continue;
                        piers[(shore.Area, stop)] = new Pier(
                            shore.Area,
                            stop,
                            shore.Point - shore.Out * 0.3f,
                            crossing - outwards * OnBoard,
                            length
                        );
                    }
                }
        }
        foreach (var from in piers.Values.OrderBy(pier => (pier.Area, pier.Stop)))
        foreach (var to in piers.Values.OrderBy(pier => (pier.Area, pier.Stop)))
        {
            if (from.Area == to.Area)
                continue;
            var ride = Vector3.Distance(platform.Stops[from.Stop].pos, platform.Stops[to.Stop].pos);
            Add(
                [
                    Crossing(LinkStepType.NavMeshToPoint, from.Shore, from.Deck, from.Distance),
                    Crossing(LinkStepType.WalkToPoint, to.Deck, to.Shore, to.Distance),
                ],
                from.Area,
                to.Area,
                from.Shore,
                to.Shore,
                Waiting + from.Distance + to.Distance + ride * RidingCoeff
            );
        }

        static NavLink Crossing(LinkStepType first, Vector3 start, Vector3 end, float distance) =>
            new()
            {
                Steps =
                [
                    new LinkStep(first, start),
                    new LinkStep(distance > 0.7f ? LinkStepType.JumpToPoint : LinkStepType.WalkToPoint, end),
                ],
                TraversalCheckMode = LinkTraversalCheckMode.SamplePosition,
            };
    }

    /// <summary>Adds a link for a rope or rail. A jump leads onto its beginning; at its end the hero flies off with the
    /// speed of the ride.</summary>
    void FindRideLink(RidableLine line)
    {
        if (
            !FindJumpOn(line, out var takeOff, out var hold, out var from)
            || !FindJumpOff(line, out var landing, out var to)
        )
            return;
        NavLink[] parts =
        [
            new NavLink
            {
                IsRide = true,
                Steps =
                [
                    new LinkStep(LinkStepType.NavMeshToPoint, takeOff),
                    new LinkStep(LinkStepType.JumpToPoint, hold),
                    new LinkStep(LinkStepType.WalkToPoint, landing),
                ],
            },
        ];
        var weights = _settings[PathfindLinkType.Zipline];
        var cost = weights.WeightConstant + weights.WeightCoeff * line.Spline.Length;
        _graph.Rides.Add(new PathGraphLink { NavLinks = parts, Costs = [cost] });
        if (from != to)
            Add(parts, from, to, takeOff, landing, cost);
    }

    /// <summary>Finds ground behind the beginning of a rope or rail, and the point on it to jump at from
    /// there.</summary>
    bool FindJumpOn(RidableLine line, out Vector3 takeOff, out Vector3 hold, out int area)
    {
        line.Spline.Evaluate(0, out var start, out var tangent, out _);
        line.Spline.Evaluate(MathF.Min(1, OntoLine / line.Spline.Length), out hold, out _, out _);
        var ahead = tangent.Horizontal().NormalizeOrZero();
        foreach (var back in (ReadOnlySpan<float>)[1.2f, 1.8f, 0.6f, 2.4f, 3])
        {
            if (!FindGround(start - ahead * back + Vector3.UnitY, 6, out takeOff, out area))
                continue;
            if (!line.IsRail)
                hold.Y = takeOff.Y + _hero.JumpHeight * 0.7f;
            if (hold.Y - takeOff.Y < _hero.JumpHeight)
                return true;
        }
        takeOff = default;
        area = -1;
        return false;
    }

    bool FindJumpOff(RidableLine line, out Vector3 landing, out int area)
    {
        line.Spline.Evaluate(1, out var end, out var tangent, out _);
        var onwards = tangent.Horizontal().NormalizeOrZero();
        foreach (var flight in (ReadOnlySpan<float>)[2, 3.5f, 5, 1])
            if (FindGround(end + onwards * flight + Vector3.UnitY * 0.3f, 12, out landing, out area))
                return true;
        landing = default;
        area = -1;
        return false;
    }

    bool FindGround(Vector3 above, float depth, out Vector3 point, out int area)
    {
        var isFound = _physics.CastRay(
            above,
            above - Vector3.UnitY * depth,
            _filter,
            out var hit,
            QueryInteraction.IgnoreTriggers
        );
        point = hit.Position;
        area = isFound ? AreaAt(point, 0.8f) : -1;
        return area >= 0;
    }
}
