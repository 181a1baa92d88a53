using System.Numerics;

namespace Engine.Navigation;

/// <summary>Finds the polygons that a way leads through, then pulls it taut.</summary>
sealed class PathSearch
{
    /// <summary>How far from the ground a way may begin and end.</summary>
    public const float Reach = 2;

    /// <summary>Corners keep this much away from edges, where there is room.</summary>
    const float Margin = 0.45f;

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

    /// <param name="end">The polygon of the goal; -1 when it is elsewhere.</param>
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
        var (last, nearest) = (start, float.MaxValue);
        var isReachable = end >= 0 && mesh.Islands[start] == mesh.Islands[end];
        while (open.TryDequeue(out var at, out _))
        {
            ref var node = ref nodes[at];
            if (node.Closed)
                continue;
            node.Closed = true;
            if (at == end)
            {
                last = at;
                break;
            }
            if (!isReachable && Vector3.DistanceSquared(mesh.Closest(at, goal), goal) is var left && left < nearest)
            {
                last = at;
                nearest = left;
            }
            var portals = mesh.Portals(at);
            for (var i = 0; i < portals.Length; i++)
            {
                ref readonly var portal = ref portals[i];
                ref var next = ref nodes[portal.To];
                if (next.Stamp == stamp && next.Closed)
                    continue;
                var entry = Through(portal, node.Entry, goal);
                var cost = node.Cost + Vector3.Distance(node.Entry, entry);
                if (next.Stamp == stamp && next.Cost <= cost)
                    continue;
                next = new Node
                {
                    Stamp = stamp,
                    Parent = at,
                    Portal = i,
                    Cost = cost,
                    Entry = entry,
                };
                open.Enqueue(portal.To, cost + Vector3.Distance(entry, goal));
            }
        }
        corridor.Clear();
        for (var at = last; nodes[at].Parent >= 0; at = nodes[at].Parent)
            corridor.Add(Narrowed(mesh.Portals(nodes[at].Parent)[nodes[at].Portal]));
        corridor.Reverse();
        path.Status = isReachable ? PathStatus.Complete : PathStatus.Partial;
        Pull(from, isReachable ? goal : mesh.Closest(last, goal), path.Points);
    }

    /// <summary>Where the straight line to the goal goes through, or the end of the portal that is next to it.</summary>
    static Vector3 Through(in Portal portal, Vector3 from, Vector3 goal)
    {
        var edge = NavMeshData.Level(portal.Right - portal.Left);
        var way = NavMeshData.Level(goal - from);
        var turn = NavMeshData.Cross(edge, way);
        var share =
            MathF.Abs(turn) > 1e-6f
                ? NavMeshData.Cross(NavMeshData.Level(from - portal.Left), way) / turn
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

    /// <summary>Draws the funnel from the last corner through the portals; where it closes, the way turns.</summary>
    void Pull(Vector3 from, Vector3 to, List<Vector3> corners)
    {
        corners.Add(from);
        var apex = from;
        var left = from;
        var right = from;
        var (leftIndex, rightIndex) = (-1, -1);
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

        int Corner(Vector3 at, int index)
        {
            if (corners[^1] != at)
                corners.Add(at);
            apex = at;
            left = at;
            right = at;
            leftIndex = index;
            rightIndex = index;
            return index;
        }
    }

    /// <summary>Above 0 when the second point lies to the left of the first, seen from above.</summary>
    static float Turn(Vector3 from, Vector3 a, Vector3 b) =>
        NavMeshData.Cross(NavMeshData.Level(a - from), NavMeshData.Level(b - from));
}
