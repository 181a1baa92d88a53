using Engine.Hosting;
using Engine.Navigation;

namespace Pexa.Common.Bot.Pathfinding;

/// <summary>Finds the links between the islands of a level that a hero can jump, drop, climb, slide or run along a
/// wall, and calculates the best route between each two islands.</summary>
public sealed partial class GraphCreator
{
    /// <summary>A point at the edge of an island. `Out` is the direction in which the edge faces; `Risk` is an extra
    /// cost for points beside a corner, where a hero easily misses the ground.</summary>
    readonly record struct Border(Vector3 Point, Vector3 Out, int Area, float Risk);

    /// <summary>A possible link, which has not been checked for obstacles yet.</summary>
    readonly record struct Candidate(PathfindLinkType Type, int From, int To, Vector3 Start, Vector3 End, float Cost);

    const float BorderStep = 0.8f,
        SmallestArea = 0.3f;

    /// <summary>Maximum number of links that are kept between two islands, and of candidates of a type that are
    /// checked.</summary>
    const int MaxLinks = 4,
        MaxTries = 40;

    /// <summary>Minimum distance between the starts of two links, in metres, and difference in cost up to which
    /// candidates count as equally good.</summary>
    const float LinksApart = 5,
        AboutAsGood = 0.5f;

    /// <summary>Distances to both sides, in metres, to which a link may be shifted; the largest possible one is
    /// used.</summary>
    static readonly float[] Spreads = [0.5f, 1, 1.6f, 2.4f];

    readonly GraphCreatorData _hero;
    readonly GraphCreatorSettings _settings;
    readonly PhysicsWorld _physics;
    readonly CollisionFilter _filter;
    readonly NavMeshData _mesh;
    readonly NavMeshes _ground = new();
    readonly NavPath _path = new();
    readonly GraphSceneBehaviour _graph = new();
    readonly int[] _areaOfIsland;
    readonly List<Border> _borders = [];
    readonly List<(PathGraphLink link, int from, int to, Vector3 start, Vector3 end, float cost)> _links = [];

    public GraphCreator(
        NavMeshData mesh,
        PhysicsWorld physics,
        in CollisionFilter filter,
        GraphCreatorData hero,
        GraphCreatorSettings settings
    )
    {
        _mesh = mesh;
        _physics = physics;
        _filter = filter;
        _hero = hero;
        _settings = settings;
        _ground.Add(mesh);
        _areaOfIsland = new int[mesh.IslandCount];
        FindAreas();
    }

    public GraphSceneBehaviour Create(
        IEnumerable<GraphCreatorNavLink> authored,
        IEnumerable<RidablePlatform> platforms,
        IEnumerable<RidableLine> lines
    )
    {
        // First, add the links that the level's author drew, without checks.
        foreach (var link in authored)
        {
            var from = AreaAt(link.Start, 1.5f);
            var to = AreaAt(link.End, 1.5f);
            if (from >= 0 && to >= 0)
                Add(link.NavLinks, from, to, link.Start, link.End, Vector3.Distance(link.Start, link.End));
            else
                Log.Warning(
                    $"A \"botWay\" leads from {link.Start:0.0} to {link.End:0.0}, and one of them is no ground."
                );
        }

        // Then find links of every kind between the islands' edges.
        if (_graph.Areas.Count > 1)
        {
            FindBorders();
            FindLinks();
            FindWallRuns();
            foreach (var platform in platforms)
                FindPlatformLinks(platform);
        }
        foreach (var line in lines)
            FindRideLink(line);

        // Finally, calculate the best route between each two islands.
        FindRoutes();
        return _graph;
    }

    /// <summary>Makes an area of each island that is large enough to stand on. A point in the middle of its largest
    /// polygon represents it.</summary>
    void FindAreas()
    {
        Array.Fill(_areaOfIsland, -1);
        var sizes = new float[_mesh.IslandCount];
        var largest = new (float size, Vector3 point)[_mesh.IslandCount];
        for (var i = 0; i < _mesh.PolygonCount; i++)
        {
            var points = _mesh.Polygon(i);
            var size = 0f;
            var center = points[0] / points.Length;
            for (var j = 1; j < points.Length; j++)
            {
                center += points[j] / points.Length;
                if (j > 1)
                    size += Vector3.Cross(points[j - 1] - points[0], points[j] - points[0]).Length() / 2;
            }
            sizes[_mesh.Islands[i]] += size;
            if (size > largest[_mesh.Islands[i]].size)
                largest[_mesh.Islands[i]] = (size, center);
        }
        for (var island = 0; island < sizes.Length; island++)
        {
            if (sizes[island] < SmallestArea)
                continue;
            _areaOfIsland[island] = _graph.Areas.Count;
            _graph.Areas.Add(new PathGraphArea { MyId = _graph.Areas.Count, PointWithin = largest[island].point });
        }
    }

    /// <summary>Samples the edges of all areas in even steps.</summary>
    void FindBorders()
    {
        for (var i = 0; i < _mesh.PolygonCount; i++)
        {
            var area = _areaOfIsland[_mesh.Islands[i]];
            if (area < 0)
                continue;
            foreach (var (left, right) in _mesh.Borders(i))
            {
                var along = right - left;
                var outwards = new Vector3(-along.Z, 0, along.X).NormalizeOrZero();
                var count = Math.Max(1, (along.Length() / BorderStep).RoundToInt());
                for (var j = 0; j < count; j++)
                {
                    var point = Vector3.Lerp(left, right, (j + 0.5f) / count) - outwards * 0.1f;
                    _borders.Add(new Border(point, outwards, area, RiskOf(point, along.NormalizeOrZero(), area)));
                }
            }
        }
    }

    float RiskOf(Vector3 point, Vector3 along, int area)
    {
        var risk = 0f;
        foreach (var aside in (ReadOnlySpan<float>)[-SafeAside, SafeAside, -SafeAside * 2, SafeAside * 2])
            if (AreaAt(point + along * aside, 0.15f) != area)
                risk += RiskOfMissingGround;
        return risk;
    }

    /// <summary>Metres of ground that a good take-off point has on both sides.</summary>
    const float SafeAside = 0.5f;

    const float RiskOfMissingGround = 0.6f;

    /// <summary>Heights and gaps below this can be walked over, and need no link.</summary>
    const float SmallestStep = 0.3f;

    /// <summary>Minimum cosine of the angle between a jump and the direction in which an edge faces: about 73
    /// degrees.</summary>
    const float MinFacing = 0.3f;

    /// <summary>Seconds between the points at which a flight is checked for obstacles, and maximum duration of a
    /// flight.</summary>
    const float FlightStep = 0.07f,
        LongestFlight = 3;

    void FindLinks()
    {
        var candidates = new Dictionary<(int from, int to), List<Candidate>>();
        var tries = new int[Enum.GetValues<PathfindLinkType>().Length];

        // Collect the candidates, by geometry alone.
        foreach (var border in _borders)
            FindDrops(border, AddCandidate);
        FindJumps(AddCandidate);

        // For each two islands, keep the cheapest few that have no obstacle.
        foreach (var (_, found) in candidates.OrderBy(pair => pair.Key))
        {
            found.Sort((a, b) => a.Cost.CompareTo(b.Cost));
            var kept = 0;
            Array.Clear(tries);
            for (var i = 0; i < found.Count && kept < MaxLinks; i++)
            {
                if (IsNearOther(found[i]) || tries[(int)found[i].Type]++ >= MaxTries)
                    continue;
                if (!IsClear(found[i]))
                    continue;
                kept++;

                // Of the candidates that are about equally good, take the one with the most room beside it.
                var best = found[i];
                var spread = SpreadOf(best);
                for (
                    var j = i + 1;
                    j < found.Count && found[j].Cost < found[i].Cost + AboutAsGood && spread < Spreads[^1];
                    j++
                )
                {
                    if (IsNearOther(found[j]))
                        continue;
                    var other = SpreadOf(found[j]);
                    if (other > spread && IsClear(found[j]))
                    {
                        best = found[j];
                        spread = other;
                    }
                }
                Add(
                    [new NavLink { Steps = StepsOf(best), Spread = spread }],
                    best.From,
                    best.To,
                    best.Start,
                    best.End,
                    best.Cost
                );
            }
        }

        bool IsNearOther(Candidate candidate) =>
            _links.Exists(link =>
                link.from == candidate.From
                && link.to == candidate.To
                && Vector3.Distance(link.start, candidate.Start) < LinksApart
            );

        void AddCandidate(Candidate candidate)
        {
            if (!candidates.TryGetValue((candidate.From, candidate.To), out var known))
                candidates[(candidate.From, candidate.To)] = known = [];
            known.Add(candidate);
        }
    }

    /// <summary>Finds ground below an edge. Adds a link down to it, and one back up if the edge can be
    /// reached.</summary>
    void FindDrops(in Border border, Action<Candidate> addCandidate)
    {
        foreach (var ahead in (ReadOnlySpan<float>)[0.9f, 1.4f, 2.2f])
        {
            var over = border.Point + border.Out * ahead;
            if (
                !_physics.CastRay(
                    over + Vector3.UnitY * 0.2f,
                    over - Vector3.UnitY * _settings[PathfindLinkType.WalkDown].MaxDistance,
                    _filter,
                    out var hit,
                    QueryInteraction.IgnoreTriggers
                )
                || AreaAt(hit.Position, 0.3f) is not (>= 0 and var below)
                || below == border.Area
            )
                continue;
            var depth = border.Point.Y - hit.Position.Y;
            if (depth < SmallestStep)
                continue;
            var down = _settings[PathfindLinkType.WalkDown];
            addCandidate(
                new Candidate(
                    PathfindLinkType.WalkDown,
                    border.Area,
                    below,
                    border.Point,
                    hit.Position,
                    down.WeightConstant + down.WeightCoeff * (ahead + depth * _settings.WalkDownAngleCoeff)
                )
            );
            if (depth > _hero.JumpHeight + _hero.PullUpHeight)
                return;
            var up = _settings[PathfindLinkType.PullUp];
            addCandidate(
                new Candidate(
                    PathfindLinkType.PullUp,
                    below,
                    border.Area,
                    hit.Position,
                    border.Point - border.Out * 0.4f,
                    up.WeightConstant + up.WeightCoeff * (ahead + depth)
                )
            );
            return;
        }
    }

    /// <summary>Finds links from edge to edge over a gap.</summary>
    void FindJumps(Action<Candidate> addCandidate)
    {
        var jump = _settings[PathfindLinkType.Jump];

        // Sort the edges into cells one jump wide, so that each is only compared with its neighbours.
        var cells = new Dictionary<(int, int), List<int>>();
        for (var i = 0; i < _borders.Count; i++)
        {
            var cell = Cell(_borders[i].Point);
            if (!cells.TryGetValue(cell, out var known))
                cells[cell] = known = [];
            known.Add(i);
        }
        foreach (var from in _borders)
        {
            var (x, z) = Cell(from.Point);
            for (var dz = -1; dz <= 1; dz++)
            for (var dx = -1; dx <= 1; dx++)
                if (cells.TryGetValue((x + dx, z + dz), out var near))
                    foreach (var other in near)
                        Compare(from, _borders[other]);
        }

        (int, int) Cell(Vector3 point) =>
            ((point.X / jump.MaxDistance).TruncToInt(), (point.Z / jump.MaxDistance).TruncToInt());

        void Compare(in Border from, in Border to)
        {
            if (from.Area == to.Area)
                return;
            var toEdge = (to.Point - from.Point).Horizontal();
            var distance = toEdge.Length();
            if (distance < SmallestStep || distance > jump.MaxDistance)
                return;
            var direction = toEdge / distance;
            if (Vector3.Dot(direction, from.Out) < MinFacing || Vector3.Dot(direction, to.Out) > -MinFacing)
                return;
            var rise = to.Point.Y - from.Point.Y;

            // A gap at the same height may be a low passage to slide through.
            if (distance < LongestSlide && MathF.Abs(rise) < SmallestStep)
                addCandidate(
                    new Candidate(
                        PathfindLinkType.Slide,
                        from.Area,
                        to.Area,
                        from.Point - from.Out * 0.8f,
                        to.Point - to.Out * 0.3f,
                        distance + 3 + from.Risk + to.Risk
                    )
                );
            var time = _hero.FlightTime(rise + 0.15f);
            var end = to.Point - to.Out * 0.5f;
            if (AreaAt(end, 0.1f) != to.Area)
                end = to.Point;

            // Start a little before the edge if the jump is short enough for that, because a bot can't stop exactly on
            // a point.
            var start = from.Point - from.Out * 0.4f;
            if (AreaAt(start, 0.1f) != from.Area || distance > _hero.RunSpeed * 0.5f)
                start = from.Point;
            var slant = 1 + (2 - Vector3.Dot(direction, from.Out) + Vector3.Dot(direction, to.Out)) * 0.5f;

            // If the flight is long enough, it is a jump; otherwise perhaps a jump to the ledge and a pull-up.
            if (time > 0 && distance < _hero.RunSpeed * 0.85f * time - 0.3f)
                addCandidate(
                    new Candidate(
                        PathfindLinkType.Jump,
                        from.Area,
                        to.Area,
                        start,
                        end,
                        jump.WeightConstant
                            + jump.WeightCoeff * distance * slant
                            + MathF.Max(0, rise)
                            + from.Risk
                            + to.Risk
                    )
                );
            else if (
                rise > 0
                && rise < _hero.JumpHeight + _hero.PullUpHeight * 0.8f
                && distance < _hero.RunSpeed * 0.5f
            )
            {
                var up = _settings[PathfindLinkType.PullUp];
                addCandidate(
                    new Candidate(
                        PathfindLinkType.PullUp,
                        from.Area,
                        to.Area,
                        from.Point,
                        end,
                        up.WeightConstant + up.WeightCoeff * (distance * slant + rise) + from.Risk + to.Risk
                    )
                );
            }
        }
    }

    LinkStep[] StepsOf(in Candidate candidate) =>
        [
            .. candidate.Type == PathfindLinkType.Slide
                ? RunUpTo(
                    candidate.Start,
                    (candidate.End - candidate.Start).Horizontal().NormalizeOrZero(),
                    candidate.From
                )
                : [new LinkStep(LinkStepType.NavMeshToPoint, candidate.Start)],
            new LinkStep(
                candidate.Type switch
                {
                    PathfindLinkType.WalkDown => LinkStepType.WalkToPoint,
                    PathfindLinkType.Slide => LinkStepType.SlideToPoint,
                    _ => LinkStepType.JumpToPoint,
                },
                candidate.End
            ),
        ];

    /// <summary>Whether a hero can take a link without hitting anything.</summary>
    bool IsClear(in Candidate candidate)
    {
        var start = candidate.Start;
        var end = candidate.End;
        if (candidate.Type == PathfindLinkType.Slide)
            return CanSlide(start, end);
        var level = (end - start).Horizontal();
        var distance = level.Length();
        var direction = distance > 0 ? level / distance : Vector3.Zero;
        var speed = _hero.RunSpeed * 0.9f;
        // A climbing hero may touch the wall, because that is where the pull-up begins.
        var stop = candidate.Type == PathfindLinkType.PullUp ? MathF.Max(0, distance - 1.3f) : distance;
        var previous = start;
        for (var time = FlightStep; time < LongestFlight; time += FlightStep)
        {
            var along = MathF.Min(stop, speed * time);
            var height =
                candidate.Type == PathfindLinkType.WalkDown
                    ? -_hero.Gravity * (float)Math.Pow(MathF.Max(0, time - 0.06f), 2) / 2
                    : _hero.HeightAt(time);
            var next = start + direction * along + Vector3.UnitY * height;
            var isEnd =
                along >= stop
                && (
                    next.Y <= end.Y + 0.1f
                    || candidate.Type == PathfindLinkType.PullUp && time > _hero.JumpSpeed / _hero.Gravity
                );
            if (next.Y < end.Y && along >= stop)
                next.Y = end.Y;
            if (!IsFree(previous, next))
                return false;
            if (isEnd)
                return true;
            previous = next;
        }
        return false;
    }

    const float LongestSlide = 5,
        SlideHeight = 1;

    /// <summary>Whether there is ground all along, and enough room above it for a sliding hero.</summary>
    bool CanSlide(Vector3 start, Vector3 end)
    {
        var offset = end - start;
        for (var share = 0.25f; share < 0.9f; share += 0.25f)
        {
            var point = start + offset * share;
            if (
                !_physics.CastRay(
                    point + Vector3.UnitY * 0.5f,
                    point - Vector3.UnitY * 0.3f,
                    _filter,
                    QueryInteraction.IgnoreTriggers
                )
            )
                return false;
        }
        var radius = _hero.Radius * 0.95f;
        return !_physics.CastCapsule(
            start + Vector3.UnitY * (radius + 0.06f),
            start + Vector3.UnitY * MathF.Max(radius + 0.06f, SlideHeight - radius),
            radius,
            Vector3.Normalize(offset),
            offset.Length(),
            _filter,
            QueryInteraction.IgnoreTriggers
        );
    }

    bool IsFree(Vector3 from, Vector3 to)
    {
        var radius = _hero.Radius * 0.85f;
        var offset = to - from;
        var distance = offset.Length();
        if (distance < 1e-4f)
            return true;
        var low = from + Vector3.UnitY * (radius + 0.3f);
        return !_physics.CastCapsule(
            low,
            from + Vector3.UnitY * (_hero.Height - radius),
            radius,
            offset / distance,
            distance,
            _filter,
            QueryInteraction.IgnoreTriggers
        );
    }

    /// <summary>Finds how far a link can be shifted to both sides.</summary>
    float SpreadOf(in Candidate candidate)
    {
        var level = (candidate.End - candidate.Start).Horizontal();
        if (level.Length() < 0.1f)
            return 0;
        var side = new Vector3(level.Z, 0, -level.X).NormalizeOrZero();
        var spread = 0f;
        foreach (var next in Spreads)
        {
            foreach (var shift in (ReadOnlySpan<Vector3>)[side * next, side * -next])
            {
                var shifted = candidate with { Start = candidate.Start + shift, End = candidate.End + shift };
                var margin = shift * (SafeAside / next);
                if (
                    AreaAt(shifted.Start + margin, 0.12f) != candidate.From
                    || AreaAt(shifted.End + margin, 0.12f) != candidate.To
                    || !IsClear(shifted)
                )
                    return spread;
            }
            spread = next;
        }
        return spread;
    }

    int AreaAt(Vector3 point, float radius) =>
        _ground.TryGetIsland(point, radius, out _, out var island) ? _areaOfIsland[island] : -1;

    void Add(NavLink[] parts, int from, int to, Vector3 start, Vector3 end, float cost)
    {
        var link = new PathGraphLink { NavLinks = parts, Costs = [cost] };
        _links.Add((link, from, to, start, end, cost));
        _graph.Graph.Add(link);
        _graph.Areas[from].linksFormMe.Add(link);
        _graph.Areas[to].linksToMe.Add(link);
    }

    /// <summary>For each goal, calculates the length of the remaining route from the start of each link, by repeated
    /// relaxation until nothing gets shorter.</summary>
    void FindRoutes()
    {
        var count = _links.Count;
        var areas = _graph.Areas.Count;
        var walks = new float[count, count];
        for (var i = 0; i < count; i++)
        for (var j = 0; j < count; j++)
            walks[i, j] =
                _links[i].to == _links[j].from && _links[j].to != _links[i].from
                    ? WalkingDistance(_links[i].end, _links[j].start)
                    : float.PositiveInfinity;
        var fromWithin = _links
            .Select(link => WalkingDistance(_graph.Areas[link.from].PointWithin, link.start))
            .ToArray();

        foreach (var goal in _graph.Areas)
        {
            var remaining = new float[count];
            for (var i = 0; i < count; i++)
                remaining[i] =
                    _links[i].to == goal.MyId
                        ? _links[i].cost + WalkingDistance(_links[i].end, goal.PointWithin)
                        : float.PositiveInfinity;
            for (var changed = true; changed; )
            {
                changed = false;
                for (var i = 0; i < count; i++)
                for (var j = 0; j < count; j++)
                {
                    var length = _links[i].cost + walks[i, j] + remaining[j];
                    if (length >= remaining[i] - 1e-3f)
                        continue;
                    remaining[i] = length;
                    changed = true;
                }
            }
            goal.Costs = new float[areas];
            goal.PathStarts = new PathGraphLink?[areas];
            for (var i = 0; i < count; i++)
            {
                var from = _links[i].from;
                var length = fromWithin[i] + remaining[i];
                if (
                    from == goal.MyId
                    || float.IsInfinity(length)
                    || goal.PathStarts[from] != null && goal.Costs[from] <= length
                )
                    continue;
                goal.PathStarts[from] = _links[i].link;
                goal.Costs[from] = length;
            }
        }
    }

    float WalkingDistance(Vector3 from, Vector3 to)
    {
        if (!_ground.FindPath(from, to, _path) || _path.Status != PathStatus.Complete)
            return float.PositiveInfinity;
        var length = 0f;
        for (var i = 1; i < _path.Corners.Length; i++)
            length += Vector3.Distance(_path.Corners[i - 1], _path.Corners[i]);
        return length;
    }
}
