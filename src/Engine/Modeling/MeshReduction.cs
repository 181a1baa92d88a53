using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Maths;
using Engine.Rendering;

namespace Engine.Modeling;

/// <summary>Takes vertices out of a mesh, the least missed ones first, so that it looks the same from a distance. Each
/// step joins one vertex with a neighbour, which keeps its colour, normal and bones. The methods are optimised from their first
/// call on: the runtime would get to it long after a level is loaded.</summary>
public sealed class MeshReduction
{
    /// <summary>The sum of squared distances to some planes, and the area that it was weighted with.</summary>
    struct PlaneDistances
    {
        /// <summary>How strongly a point is held where it is, compared with how strongly it is drawn to the
        /// planes.</summary>
        const float Hold = 0.001f;

        float xx,
            xy,
            xz,
            xd,
            yy,
            yz,
            yd,
            zz,
            zd,
            dd;
        public float Area;

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public void Add(Vector3 normal, float offset, float weight)
        {
            xx += normal.X * normal.X * weight;
            xy += normal.X * normal.Y * weight;
            xz += normal.X * normal.Z * weight;
            xd += normal.X * offset * weight;
            yy += normal.Y * normal.Y * weight;
            yz += normal.Y * normal.Z * weight;
            yd += normal.Y * offset * weight;
            zz += normal.Z * normal.Z * weight;
            zd += normal.Z * offset * weight;
            dd += offset * offset * weight;
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public void Add(in PlaneDistances other)
        {
            xx += other.xx;
            xy += other.xy;
            xz += other.xz;
            xd += other.xd;
            yy += other.yy;
            yz += other.yz;
            yd += other.yd;
            zz += other.zz;
            zd += other.zd;
            dd += other.dd;
            Area += other.Area;
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public readonly float At(Vector3 p) =>
            p.X * (p.X * xx + 2 * (p.Y * xy + p.Z * xz + xd))
            + p.Y * (p.Y * yy + 2 * (p.Z * yz + yd))
            + p.Z * (p.Z * zz + 2 * zd)
            + dd;

        /// <summary>Returns the point that is nearest to all planes. Where they leave it free, such as along a flat
        /// surface, it stays beside the given point.</summary>
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public readonly Vector3 Nearest(Vector3 beside)
        {
            var held = Area * Hold;
            var planes = new Matrix4x4(xx + held, xy, xz, 0, xy, yy + held, yz, 0, xz, yz, zz + held, 0, 0, 0, 0, 1);
            return Matrix4x4.Invert(planes, out var inverse)
                ? Vector3.TransformNormal(beside * held - new Vector3(xd, yd, zd), inverse)
                : beside;
        }
    }

    /// <summary>Moves all vertices at one point onto another point. It is outdated once either point has
    /// changed.</summary>
    readonly record struct Step(int From, int To, int FromVersion, int ToVersion);

    readonly string name;
    readonly Vertex[] vertices;
    readonly int[] indices;

    /// <summary>Vertices at the same position share a point: sharp edges have one for each side.</summary>
    readonly int[] pointOf;

    /// <summary>Positions of the points, measured from the middle of the mesh: distances to planes are only exact near
    /// the origin.</summary>
    readonly Vector3[] positions;
    readonly Vector3 middle;
    readonly bool movesPoints;
    readonly List<int>[] trianglesOf;
    readonly PlaneDistances[] distances;
    readonly int[] versions;
    readonly PriorityQueue<Step, float> steps = new();
    readonly Dictionary<int, int> moves = [];
    readonly HashSet<int> neighbours = [];

    /// <param name="movesPoints">Whether joined vertices may leave their places for one that fits better. That takes
    /// fewer triangles, but bends the light on flat faces.</param>
    public MeshReduction(Mesh mesh, bool movesPoints = false)
    {
        this.movesPoints = movesPoints;
        name = mesh.Name;
        vertices = mesh.Vertices;
        indices = [.. mesh.Indices];
        pointOf = new int[vertices.Length];
        var points = new Dictionary<Vector3, int>(vertices.Length);
        for (var i = 0; i < vertices.Length; i++)
        {
            if (!points.TryGetValue(vertices[i].Position, out var point))
                points[vertices[i].Position] = point = points.Count;
            pointOf[i] = point;
        }
        middle = mesh.Bounds.Center;
        positions = new Vector3[points.Count];
        foreach (var (position, point) in points)
            positions[point] = position - middle;
        distances = new PlaneDistances[points.Count];
        versions = new int[points.Count];
        trianglesOf = new List<int>[points.Count];
        for (var i = 0; i < trianglesOf.Length; i++)
            trianglesOf[i] = new List<int>(8);
        for (var triangle = 0; triangle < indices.Length; triangle += 3)
            AddTriangle(triangle);
        for (var triangle = 0; triangle < indices.Length; triangle += 3)
        for (var corner = 0; corner < 3 && !IsGone(triangle); corner++)
            Consider(PointAt(triangle, corner), PointAt(triangle, (corner + 1) % 3));
    }

    /// <summary>Returns the same surface without colours. Vertices that differed in colour become one, and so do those
    /// along sharp edges.</summary>
    public static Mesh ShapeOf(Mesh mesh)
    {
        var vertices = new List<Vertex>();
        var indexOf = new Dictionary<(Vector3 position, uint bones, uint weights, bool isBack), int>();
        var newIndex = new int[mesh.Vertices.Length];
        for (var i = 0; i < newIndex.Length; i++)
        {
            var vertex = mesh.Vertices[i];
            vertex.Color = uint.MaxValue;
            vertex.Uv = default;
            var key = (vertex.Position, vertex.Bones, vertex.Weights, isBack: false);
            // The two sides of a thin sheet stay apart.
            if (indexOf.TryGetValue(key, out var front) && Vector3.Dot(vertices[front].Normal, vertex.Normal) < 0)
                key.isBack = true;
            if (indexOf.TryGetValue(key, out var index))
            {
                vertex.Normal += vertices[index].Normal;
                vertices[index] = vertex;
            }
            else
            {
                indexOf[key] = index = vertices.Count;
                vertices.Add(vertex);
            }
            newIndex[i] = index;
        }
        foreach (ref var vertex in CollectionsMarshal.AsSpan(vertices))
            vertex.Normal = vertex.Normal.NormalizeOrZero();
        return new Mesh(mesh.Name, [.. vertices], [.. mesh.Indices.Select(index => newIndex[index])]);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    int PointAt(int triangle, int corner) => pointOf[indices[triangle + corner]];

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    bool IsGone(int triangle) => indices[triangle] < 0;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void AddTriangle(int triangle)
    {
        var a = PointAt(triangle, 0);
        var b = PointAt(triangle, 1);
        var c = PointAt(triangle, 2);
        if (a == b || b == c || c == a)
        {
            indices[triangle] = -1;
            return;
        }
        var cross = Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]);
        var area = cross.Length();
        var normal = area > 0 ? cross / area : Vector3.UnitY;
        for (var corner = 0; corner < 3; corner++)
        {
            var point = PointAt(triangle, corner);
            trianglesOf[point].Add(triangle);
            distances[point].Add(normal, -Vector3.Dot(normal, positions[a]), area);
            distances[point].Area += area;
            HoldBorder(triangle, corner, normal);
        }
    }

    /// <summary>Where a colour ends, its last vertices may only move along that border.</summary>
    void HoldBorder(int triangle, int corner, Vector3 normal)
    {
        var from = indices[triangle + corner];
        var to = indices[triangle + (corner + 1) % 3];
        var opposite = indices[triangle + (corner + 2) % 3];
        var isBorder = ColorDifference(from, to) < 0.1f && ColorDifference(from, opposite) > 0.1f;
        if (!isBorder)
            return;
        var edge = positions[pointOf[to]] - positions[pointOf[from]];
        var aside = Vector3.Normalize(Vector3.Cross(edge, normal));
        var offset = -Vector3.Dot(aside, positions[pointOf[from]]);
        distances[pointOf[from]].Add(aside, offset, edge.LengthSquared());
        distances[pointOf[to]].Add(aside, offset, edge.LengthSquared());
    }

    /// <summary>How much it shows when one vertex takes the part of another. Colours count most; bones and normals only
    /// bend what lies between.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    float Difference(int a, int b)
    {
        ref readonly var first = ref vertices[a];
        ref readonly var second = ref vertices[b];
        var paint = 0.3f * ColorDifference(a, b) + 0.5f * Vector2.Distance(first.Uv, second.Uv);
        var turn = 1 - Vector3.Dot(first.Normal, second.Normal);
        return MathF.Max(paint, 0.05f * BoneDifference(first, second)) + 0.2f * MathF.Max(0, turn);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    float ColorDifference(int a, int b)
    {
        var first = vertices[a].Color;
        var second = vertices[b].Color;
        if (first == second)
            return 0;
        var most = 0;
        for (var shift = 0; shift < 24; shift += 8)
            most = Math.Max(most, Math.Abs((int)(first >> shift & 0xFF) - (int)(second >> shift & 0xFF)));
        // The last byte is soft shade, which nobody sees the borders of.
        var shade = Math.Abs((int)(first >> 24) - (int)(second >> 24)) / 2;
        return Math.Max(most, shade) / 255f;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static float BoneDifference(in Vertex a, in Vertex b)
    {
        if (a.Bones == b.Bones && a.Weights == b.Weights)
            return 0;
        var shared = 0u;
        for (var i = 0; i < 32; i += 8)
        for (var j = 0; j < 32; j += 8)
            if ((a.Bones >> i & 0xFF) == (b.Bones >> j & 0xFF))
                shared += Math.Min(a.Weights >> i & 0xFF, b.Weights >> j & 0xFF);
        return Math.Max(0, 1 - shared / 255f);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Consider(int a, int b)
    {
        steps.Enqueue(new Step(a, b, versions[a], versions[b]), ErrorOf(a, b));
        steps.Enqueue(new Step(b, a, versions[b], versions[a]), ErrorOf(b, a));
    }

    /// <summary>By how many metres the surface moves.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    float ErrorOf(int from, int to)
    {
        var both = distances[from];
        both.Add(distances[to]);
        var moved = MathF.Sqrt(MathF.Max(0, both.At(Joined(from, to))) / MathF.Max(both.Area, 1e-12f));
        var length = Vector3.Distance(positions[from], positions[to]);
        FindMoves(from, to);
        var difference = 0f;
        foreach (var (vertex, target) in moves)
            difference = MathF.Max(difference, Difference(vertex, target));
        return moved + difference * length;
    }

    /// <summary>Returns where two points lie once they are joined. If points may move, that is a little outside of both on
    /// a round surface, which would shrink otherwise.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    Vector3 Joined(int from, int to)
    {
        if (!movesPoints)
            return positions[to];
        var both = distances[from];
        both.Add(distances[to]);
        var joined = both.Nearest(positions[to]);
        var isNear =
            Vector3.DistanceSquared(joined, positions[to]) < Vector3.DistanceSquared(positions[from], positions[to]);
        return isNear ? joined : positions[to];
    }

    /// <summary>Finds the vertex that each vertex at a point moves onto: its neighbour on the same side of a sharp
    /// edge, or else the one most like it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void FindMoves(int from, int to)
    {
        moves.Clear();
        foreach (var triangle in trianglesOf[from])
        {
            if (IsGone(triangle))
                continue;
            var own = CornerAt(triangle, from);
            var target = CornerAt(triangle, to);
            if (target >= 0)
                moves[own] = target;
        }
        foreach (var triangle in trianglesOf[from])
            if (!IsGone(triangle) && CornerAt(triangle, from) is var own && !moves.ContainsKey(own))
                moves[own] = MostAlike(own, to);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    int MostAlike(int vertex, int point)
    {
        var best = -1;
        var least = float.MaxValue;
        foreach (var triangle in trianglesOf[point])
        {
            if (IsGone(triangle))
                continue;
            var candidate = CornerAt(triangle, point);
            var difference = Difference(vertex, candidate);
            if (difference >= least)
                continue;
            best = candidate;
            least = difference;
        }
        return best;
    }

    /// <summary>The vertex of a triangle that lies at a point, or -1.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    int CornerAt(int triangle, int point)
    {
        for (var corner = 0; corner < 3; corner++)
            if (PointAt(triangle, corner) == point)
                return indices[triangle + corner];
        return -1;
    }

    /// <summary>The mesh with as few vertices as it can have without its surface moving by more than so many metres.
    /// Later calls go on from there.</summary>
    public Mesh Within(float maxError)
    {
        while (steps.TryPeek(out var step, out var error) && error <= maxError)
        {
            steps.Dequeue();
            var isCurrent = versions[step.From] == step.FromVersion && versions[step.To] == step.ToVersion;
            if (isCurrent && CanTake(step.From, step.To))
                Take(step.From, step.To);
        }
        return Collect();
    }

    /// <summary>False where the surface would tear or fold.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool CanTake(int from, int to)
    {
        var closing = 0;
        foreach (var triangle in trianglesOf[from])
            if (!IsGone(triangle) && CornerAt(triangle, to) >= 0)
                closing++;
        if (closing is 0 or > 2 || CountSharedNeighbours(from, to) != closing)
            return false;
        var joined = Joined(from, to);
        foreach (var triangle in trianglesOf[from])
            if (!IsGone(triangle) && Folds(triangle, from, to, joined))
                return false;
        foreach (var triangle in trianglesOf[to])
            if (movesPoints && !IsGone(triangle) && Folds(triangle, to, from, joined))
                return false;
        FindMoves(from, to);
        return true;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    int CountSharedNeighbours(int a, int b)
    {
        neighbours.Clear();
        foreach (var triangle in trianglesOf[a])
            for (var corner = 0; corner < 3 && !IsGone(triangle); corner++)
                neighbours.Add(PointAt(triangle, corner));
        neighbours.Remove(a);
        neighbours.Remove(b);
        var count = 0;
        foreach (var triangle in trianglesOf[b])
            for (var corner = 0; corner < 3 && !IsGone(triangle); corner++)
                if (neighbours.Remove(PointAt(triangle, corner)))
                    count++;
        return count;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool Folds(int triangle, int point, int other, Vector3 joined)
    {
        if (CornerAt(triangle, other) >= 0)
            return false;
        Span<Vector3> before = stackalloc Vector3[3];
        Span<Vector3> after = stackalloc Vector3[3];
        for (var corner = 0; corner < 3; corner++)
        {
            var position = positions[PointAt(triangle, corner)];
            before[corner] = position;
            after[corner] = PointAt(triangle, corner) == point ? joined : position;
        }
        var normal = Vector3.Cross(before[1] - before[0], before[2] - before[0]);
        var newNormal = Vector3.Cross(after[1] - after[0], after[2] - after[0]);
        return Vector3.Dot(normal, newNormal) <= 0.25f * normal.Length() * newNormal.Length();
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Take(int from, int to)
    {
        positions[to] = Joined(from, to);
        foreach (var triangle in trianglesOf[from])
        {
            if (IsGone(triangle))
                continue;
            if (CornerAt(triangle, to) >= 0)
            {
                indices[triangle] = -1;
                continue;
            }
            for (var corner = 0; corner < 3; corner++)
                if (PointAt(triangle, corner) == from)
                    indices[triangle + corner] = moves[indices[triangle + corner]];
            trianglesOf[to].Add(triangle);
        }
        trianglesOf[from].Clear();
        trianglesOf[to].RemoveAll(IsGone);
        distances[to].Add(distances[from]);
        versions[from]++;
        versions[to]++;
        neighbours.Clear();
        foreach (var triangle in trianglesOf[to])
            for (var corner = 0; corner < 3; corner++)
                if (PointAt(triangle, corner) is var point && point != to && neighbours.Add(point))
                    Consider(to, point);
    }

    Mesh Collect()
    {
        var newVertices = new List<Vertex>();
        var newIndices = new List<int>();
        var newIndex = new Dictionary<int, int>();
        for (var triangle = 0; triangle < indices.Length; triangle += 3)
        for (var corner = 0; corner < 3 && !IsGone(triangle); corner++)
        {
            var vertex = indices[triangle + corner];
            if (!newIndex.TryGetValue(vertex, out var index))
            {
                newIndex[vertex] = index = newVertices.Count;
                newVertices.Add(vertices[vertex] with { Position = middle + positions[pointOf[vertex]] });
            }
            newIndices.Add(index);
        }
        return new Mesh(name, [.. newVertices], [.. newIndices]);
    }
}
