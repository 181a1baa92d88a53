using Engine.Hosting;
using Engine.Navigation;

namespace Pexa.Common.Bot.Pathfinding;

/// <summary>Finds the ways between the islands of a level that the hero can jump, drop, climb or run along a wall, and works out
/// the best way from each island to each other.</summary>
public sealed partial class GraphCreator
{
    /// <summary>A place at the edge of an island, which way the edge looks, and how much worse the place is than others: beside
    /// a corner one easily misses one's footing.</summary>
    readonly record struct Border(Vector3 Point, Vector3 Out, int Area, float Risk);

    /// <summary>A way that may do.</summary>
    readonly record struct Candidate(PathfindLinkType Type, int From, int To, Vector3 Start, Vector3 End, float Cost);

    const float BorderStep = 0.8f,
        SmallestArea = 0.3f;

    /// <summary>Between two islands so many ways are kept, so far apart, out of so many that are looked at.</summary>
    const int MaxLinks = 4,
        MaxTries = 40;
    const float LinksApart = 5,
        AboutAsGood = 0.5f;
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
        // The ways that the level's author drew count as they are.
        foreach (var link in authored)
            if (AreaAt(link.Start, 1.5f) is >= 0 and var from && AreaAt(link.End, 1.5f) is >= 0 and var to)
                Add(link.NavLinks, from, to, link.Start, link.End, Vector3.Distance(link.Start, link.End));
            else
                Log.Warning(
                    $"A \"botWay\" leads from {link.Start:0.0} to {link.End:0.0}, and one of them is no ground."
                );

        // Then every kind of way that can be found between the islands' edges.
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

        // Last, the best chain of ways from each island to each other.
        FindRoutes();
        return _graph;
    }

    /// <summary>Each island that is large enough to stand on becomes an area, marked by the middle of its largest polygon.</summary>
    void FindAreas()
    {
        Array.Fill(_areaOfIsland, -1);
        var sizes = new float[_mesh.IslandCount];
        var largest = new (float size, Vector3 point)[_mesh.IslandCount];
        for (var i = 0; i < _mesh.PolygonCount; i++)
        {
            var points = _mesh.Polygon(i);
            var (size, center) = (0f, points[0] / points.Length);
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
            if (_areaOfIsland[_mesh.Islands[i]] is not (>= 0 and var area))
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

    /// <summary>So much ground to both sides makes a place to jump from.</summary>
    const float SafeAside = 0.5f;

    const float RiskOfMissingGround = 0.6f;

    /// <summary>Heights and gaps below this are walked over, and need no way.</summary>
    const float SmallestStep = 0.3f;

    /// <summary>Both edges must face a jump at least this much: the cosine of about 73 degrees.</summary>
    const float MinFacing = 0.3f;

    /// <summary>Seconds between two points at which a flight is checked for obstacles, and the longest flight.</summary>
    const float FlightStep = 0.07f,
        LongestFlight = 3;

    void FindLinks()
    {
        var candidates = new Dictionary<(int from, int to), List<Candidate>>();
        var tries = new int[Enum.GetValues<PathfindLinkType>().Length];

        // Collect what may do, by geometry alone.
        foreach (var border in _borders)
            FindDrops(border, Note);
        FindJumps(Note);

        // For each two islands keep the cheapest few that a body really comes through.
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

                // Of those that are about as good, the one with the most room beside it.
                var (best, spread) = (found[i], SpreadOf(found[i]));
                for (
                    var j = i + 1;
                    j < found.Count && found[j].Cost < found[i].Cost + AboutAsGood && spread < Spreads[^1];
                    j++
                )
                    if (
                        !IsNearOther(found[j])
                        && SpreadOf(found[j]) is var other
                        && other > spread
                        && IsClear(found[j])
                    )
                    {
                        best = found[j];
                        spread = other;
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

        bool IsNearOther(Candidate way) =>
            _links.Exists(link =>
                link.from == way.From && link.to == way.To && Vector3.Distance(link.start, way.Start) < LinksApart
            );

        void Note(Candidate candidate)
        {
            if (!candidates.TryGetValue((candidate.From, candidate.To), out var known))
                candidates[(candidate.From, candidate.To)] = known = [];
            known.Add(candidate);
        }
    }

    /// <summary>Over an edge to what lies below, and up again where it is not too high.</summary>
    void FindDrops(in Border border, Action<Candidate> note)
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
            note(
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
            note(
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

    /// <summary>From edge to edge over a gap.</summary>
    void FindJumps(Action<Candidate> note)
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
                        Consider(from, _borders[other]);
        }

        (int, int) Cell(Vector3 point) =>
            ((point.X / jump.MaxDistance).TruncToInt(), (point.Z / jump.MaxDistance).TruncToInt());

        void Consider(in Border from, in Border to)
        {
            if (from.Area == to.Area)
                return;
            var way = (to.Point - from.Point).Horizontal();
            var distance = way.Length();
            if (distance < SmallestStep || distance > jump.MaxDistance)
                return;
            var direction = way / distance;
            if (Vector3.Dot(direction, from.Out) < MinFacing || Vector3.Dot(direction, to.Out) > -MinFacing)
                return;
            var rise = to.Point.Y - from.Point.Y;

            // A level gap may be a low passage.
            if (distance < LongestSlide && MathF.Abs(rise) < SmallestStep)
                note(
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

            // A little before the edge, where the jump is long enough anyway: nobody stops dead on a point.
            var start = from.Point - from.Out * 0.4f;
            if (AreaAt(start, 0.1f) != from.Area || distance > _hero.RunSpeed * 0.5f)
                start = from.Point;
            var slant = 1 + (2 - Vector3.Dot(direction, from.Out) + Vector3.Dot(direction, to.Out)) * 0.5f;

            // A jump where the flight carries far enough; else a jump to the ledge and a pull up.
            if (time > 0 && distance < _hero.RunSpeed * 0.85f * time - 0.3f)
                note(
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
                note(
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

    LinkStep[] StepsOf(in Candidate way) =>
        [
            .. way.Type == PathfindLinkType.Slide
                ? RunUpTo(way.Start, (way.End - way.Start).Horizontal().NormalizeOrZero(), way.From)
                : [new LinkStep(LinkStepType.NavMeshToPoint, way.Start)],
            new LinkStep(
                way.Type switch
                {
                    PathfindLinkType.WalkDown => LinkStepType.WalkToPoint,
                    PathfindLinkType.Slide => LinkStepType.SlideToPoint,
                    _ => LinkStepType.JumpToPoint,
                },
                way.End
            ),
        ];

    /// <summary>Whether a body comes through in one piece.</summary>
    bool IsClear(in Candidate way)
    {
        var (start, end) = (way.Start, way.End);
        if (way.Type == PathfindLinkType.Slide)
            return CanSlide(start, end);
        var level = (end - start).Horizontal();
        var distance = level.Length();
        var direction = distance > 0 ? level / distance : Vector3.Zero;
        var speed = _hero.RunSpeed * 0.9f;
        // Who climbs may touch the wall: that is where it goes up.
        var stop = way.Type == PathfindLinkType.PullUp ? MathF.Max(0, distance - 1.3f) : distance;
        var at = start;
        for (var time = FlightStep; time < LongestFlight; time += FlightStep)
        {
            var along = MathF.Min(stop, speed * time);
            var height =
                way.Type == PathfindLinkType.WalkDown
                    ? -_hero.Gravity * (float)Math.Pow(MathF.Max(0, time - 0.06f), 2) / 2
                    : _hero.HeightAt(time);
            var next = start + direction * along + Vector3.UnitY * height;
            var isEnd =
                along >= stop
                && (
                    next.Y <= end.Y + 0.1f
                    || way.Type == PathfindLinkType.PullUp && time > _hero.JumpSpeed / _hero.Gravity
                );
            if (next.Y < end.Y && along >= stop)
                next.Y = end.Y;
            if (!IsFree(at, next))
                return false;
            if (isEnd)
                return true;
            at = next;
        }
        return false;
    }

    const float LongestSlide = 5,
        SlideHeight = 1;

    /// <summary>There is ground all the way, and something above it that leaves room for who slides.</summary>
    bool CanSlide(Vector3 start, Vector3 end)
    {
        var way = end - start;
        for (var share = 0.25f; share < 0.9f; share += 0.25f)
        {
            var at = start + way * share;
            if (
                !_physics.CastRay(
                    at + Vector3.UnitY * 0.5f,
                    at - Vector3.UnitY * 0.3f,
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
            Vector3.Normalize(way),
            way.Length(),
            _filter,
            QueryInteraction.IgnoreTriggers
        );
    }

    bool IsFree(Vector3 from, Vector3 to)
    {
        var radius = _hero.Radius * 0.85f;
        var way = to - from;
        var distance = way.Length();
        if (distance < 1e-4f)
            return true;
        var low = from + Vector3.UnitY * (radius + 0.3f);
        return !_physics.CastCapsule(
            low,
            from + Vector3.UnitY * (_hero.Height - radius),
            radius,
            way / distance,
            distance,
            _filter,
            QueryInteraction.IgnoreTriggers
        );
    }

    /// <summary>How far to both sides the same can be done.</summary>
    float SpreadOf(in Candidate way)
    {
        var level = (way.End - way.Start).Horizontal();
        if (level.Length() < 0.1f)
            return 0;
        var side = new Vector3(level.Z, 0, -level.X).NormalizeOrZero();
        var spread = 0f;
        foreach (var next in Spreads)
        {
            foreach (var shift in (ReadOnlySpan<Vector3>)[side * next, side * -next])
            {
                var aside = way with { Start = way.Start + shift, End = way.End + shift };
                var more = shift * (SafeAside / next);
                if (
                    AreaAt(aside.Start + more, 0.12f) != way.From
                    || AreaAt(aside.End + more, 0.12f) != way.To
                    || !IsClear(aside)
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

    /// <summary>For each goal, backwards over all links: the length of the way from the start of each link on.</summary>
    void FindRoutes()
    {
        var (count, areas) = (_links.Count, _graph.Areas.Count);
        var walks = new float[count, count];
        for (var i = 0; i < count; i++)
        for (var j = 0; j < count; j++)
            walks[i, j] =
                _links[i].to == _links[j].from && _links[j].to != _links[i].from
                    ? Walk(_links[i].end, _links[j].start)
                    : float.PositiveInfinity;
        var fromWithin = _links.Select(link => Walk(_graph.Areas[link.from].PointWithin, link.start)).ToArray();

        foreach (var goal in _graph.Areas)
        {
            var rest = new float[count];
            for (var i = 0; i < count; i++)
                rest[i] =
                    _links[i].to == goal.MyId
                        ? _links[i].cost + Walk(_links[i].end, goal.PointWithin)
                        : float.PositiveInfinity;
            for (var changed = true; changed; )
            {
                changed = false;
                for (var i = 0; i < count; i++)
                for (var j = 0; j < count; j++)
                {
                    var length = _links[i].cost + walks[i, j] + rest[j];
                    if (length >= rest[i] - 1e-3f)
                        continue;
                    rest[i] = length;
                    changed = true;
                }
            }
            goal.Costs = new float[areas];
            goal.PathStarts = new PathGraphLink?[areas];
            for (var i = 0; i < count; i++)
            {
                var from = _links[i].from;
                var length = fromWithin[i] + rest[i];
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

    float Walk(Vector3 from, Vector3 to)
    {
        if (!_ground.FindPath(from, to, _path) || _path.Status != PathStatus.Complete)
            return float.PositiveInfinity;
        var length = 0f;
        for (var i = 1; i < _path.Corners.Length; i++)
            length += Vector3.Distance(_path.Corners[i - 1], _path.Corners[i]);
        return length;
    }
}
