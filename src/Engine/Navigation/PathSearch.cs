using System.Numerics;

namespace Engine.Navigation;

/// <summary>Finds the polygons that the shortest path leads through, and then the corners of the path.</summary>
sealed class PathSearch
{
    /// <summary>How far from the ground a path may begin and end, in metres.</summary>
    public const float Reach = 2;

    /// <summary>Distance in metres that corners keep from the edges of the ground, where there is room.</summary>
    const float Margin = 0.45f;

    /// <summary>State of a polygon in the current search. It is out of date if its stamp is not the current
    /// one.</summary>
    struct Node
    {
        public int Stamp,
            Parent,
            Portal;
        public float Cost;
        public Vector3 Entry;
        public bool Closed;
    }

    readonly PriorityQueue<int, float> open = new();
    readonly List<Portal> corridor = [];
    Node[] nodes = [];
    int stamp;

    /// <param name="end">The polygon of the goal; -1 if the goal is on another mesh.</param>
    public void Run(NavMeshData mesh, int start, Vector3 from, int end, Vector3 goal, NavPath path)
    {
        if (nodes.Length < mesh.PolygonCount)
            nodes = new Node[mesh.PolygonCount];
        stamp++;
        open.Clear();
        nodes[start] = new Node
        {
            Stamp = stamp,
            Parent = -1,
            Entry = from,
        };
        open.Enqueue(start, 0);
        var last = start;
        var nearest = float.MaxValue;
        var isReachable = end >= 0 && mesh.Islands[start] == mesh.Islands[end];
        while (open.TryDequeue(out var current, out _))
        {
            ref var node = ref nodes[current];
            if (node.Closed)
                continue;
            node.Closed = true;
            if (current == end)
            {
                last = current;
                break;
            }
            if (
                !isReachable
                && Vector3.DistanceSquared(mesh.Closest(current, goal), goal) is var remaining
                && remaining < nearest
            )
            {
                last = current;
                nearest = remaining;
            }
            var portals = mesh.Portals(current);
            for (var i = 0; i < portals.Length; i++)
            {
                ref readonly var portal = ref portals[i];
                ref var next = ref nodes[portal.To];
                if (next.Stamp == stamp && next.Closed)
                    continue;
                var entry = CrossingPoint(portal, node.Entry, goal);
                var cost = node.Cost + Vector3.Distance(node.Entry, entry);
                if (next.Stamp == stamp && next.Cost <= cost)
                    continue;
                next = new Node
                {
                    Stamp = stamp,
                    Parent = current,
                    Portal = i,
                    Cost = cost,
                    Entry = entry,
                };
                open.Enqueue(portal.To, cost + Vector3.Distance(entry, goal));
            }
        }
        corridor.Clear();
        for (var current = last; nodes[current].Parent >= 0; current = nodes[current].Parent)
            corridor.Add(Narrowed(mesh.Portals(nodes[current].Parent)[nodes[current].Portal]));
        corridor.Reverse();
        path.Status = isReachable ? PathStatus.Complete : PathStatus.Partial;
        PullTaut(from, isReachable ? goal : mesh.Closest(last, goal), path.Points);
    }

    /// <summary>The point where the straight line to the goal crosses a portal, or the nearer end of the
    /// portal.</summary>
    static Vector3 CrossingPoint(in Portal portal, Vector3 from, Vector3 goal)
    {
        var edge = NavMeshData.Level(portal.Right - portal.Left);
        var direction = NavMeshData.Level(goal - from);
        var turn = NavMeshData.Cross(edge, direction);
        var share =
            MathF.Abs(turn) > 1e-6f
                ? NavMeshData.Cross(NavMeshData.Level(from - portal.Left), direction) / turn
                : Vector2.Dot(NavMeshData.Level(from - portal.Left), edge) / edge.LengthSquared();
        return Vector3.Lerp(portal.Left, portal.Right, Math.Clamp(share, 0.05f, 0.95f));
    }

    static Portal Narrowed(in Portal portal)
    {
        var share = MathF.Min(0.4f, Margin / MathF.Max(0.01f, Vector3.Distance(portal.Left, portal.Right)));
        return portal with
        {
            Left = Vector3.Lerp(portal.Left, portal.Right, share),
            Right = Vector3.Lerp(portal.Right, portal.Left, share),
        };
    }

    /// <summary>Finds the corners of the shortest line through the portals. Between the last corner and the portals
    /// there is a funnel, which gets narrower with each portal. Where it closes, there is a corner.</summary>
    void PullTaut(Vector3 from, Vector3 to, List<Vector3> corners)
    {
        corners.Add(from);
        var apex = from;
        var left = from;
        var right = from;
        var leftIndex = -1;
        var rightIndex = -1;
        for (var i = 0; i <= corridor.Count; i++)
        {
            var (nextLeft, nextRight) = i < corridor.Count ? (corridor[i].Left, corridor[i].Right) : (to, to);
            if (Turn(apex, right, nextRight) >= 0)
            {
                if (apex == right || Turn(apex, left, nextRight) < 0)
                {
                    right = nextRight;
                    rightIndex = i;
                }
                else
                {
                    i = Corner(left, leftIndex);
                    continue;
                }
            }
            if (Turn(apex, left, nextLeft) <= 0)
            {
                if (apex == left || Turn(apex, right, nextLeft) > 0)
                {
                    left = nextLeft;
                    leftIndex = i;
                }
                else
                {
                    i = Corner(right, rightIndex);
                    continue;
                }
            }
        }
        if (corners.Count < 2 || corners[^1] != to)
            corners.Add(to);

        int Corner(Vector3 corner, int index)
        {
            if (corners[^1] != corner)
                corners.Add(corner);
            apex = corner;
            left = corner;
            right = corner;
            leftIndex = index;
            rightIndex = index;
            return index;
        }
    }

    /// <summary>Positive if the second point is to the left of the first, as seen from above.</summary>
    static float Turn(Vector3 from, Vector3 a, Vector3 b) =>
        NavMeshData.Cross(NavMeshData.Level(a - from), NavMeshData.Level(b - from));
}
