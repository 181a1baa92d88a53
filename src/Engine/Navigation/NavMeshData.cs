/*
 * Turns a list of convex polygons into ground that can be queried for nearest points, heights,
 * neighbours and borders. The constructor does the costly work in a fixed order: it orients the
 * polygons, derives planes and boxes, lays a horizontal grid over them, and uses that grid to find
 * the portals, from which the islands follow. Queries only read these arrays, which share the
 * polygon number as index, except the grid. NavMeshes calls Nearest with points already converted
 * to the mesh's own coordinates, and PathSearch walks from polygon to polygon through Portals.
 * Horizontal geometry uses Vector2, whose Y holds the world's Z.
 */
using System.Numerics;

namespace Engine.Navigation;

/// <summary>A passage to a neighbouring polygon. Left and right are those of somebody who walks through it.</summary>
readonly record struct Portal(int To, Vector3 Left, Vector3 Right);

/// <summary>Ground that can be walked on. It consists of convex polygons, which are connected where their edges touch.
/// The data never changes; <see cref="NavMeshes.Add"/> gives it a position in the world.</summary>
public sealed class NavMeshData
{
    /// <summary>The greatest horizontal and vertical distance between two edges that still touch, in metres.</summary>
    const float Gap = 0.02f,
        Step = 0.25f;
    /// <summary>
    /// Also the limit below which an edge is skipped and an open stretch of border is left out, in
    /// metres.
    /// </summary>
    const float ShortestPortal = 0.05f;

    /// <summary>
    /// Corners are in the order that Clockwise gives. Closest, PlaneOf and FindPortal depend on it.
    /// An array already in that order is kept, not copied, so its owner must not change it
    /// afterwards.
    /// </summary>
    readonly Vector3[][] polygons;
    readonly Plane[] planes;
    readonly (Vector2 min, Vector2 max)[] boxes;
    /// <summary>
    /// PathSearch remembers a portal by its position in the inner array, so that order must stay
    /// fixed.
    /// </summary>
    readonly Portal[][] portals;
    /// <summary>
    /// Polygon numbers per grid cell, at index z * columns + x. A polygon is listed in each cell
    /// that its box touches, so one number can occur in several cells.
    /// </summary>
    readonly int[][] cells;
    readonly Vector2 origin;
    readonly int columns,
        rows;
    readonly float cellSize;

    /// <summary>
    /// The order of the steps matters: SortIntoCells needs the boxes and the grid's size, PortalsOf
    /// needs the cells, and FindIslands needs the portals. An empty list gives a grid of one empty
    /// cell.
    /// </summary>
    public NavMeshData(IReadOnlyList<Vector3[]> polygons)
    {
        this.polygons = [.. polygons.Select(Clockwise)];
        planes = [.. this.polygons.Select(PlaneOf)];
        boxes = [.. this.polygons.Select(BoxOf)];
        var (min, max) =
            boxes.Length == 0
                ? default
                : boxes.Aggregate((all, box) => (Vector2.Min(all.min, box.min), Vector2.Max(all.max, box.max)));
        // Cells are at least 2 m wide, and larger ground gets larger cells rather than more than
        // about 128 a side. Ground of 512 by 100 m gets cells of 4 m, 129 columns and 26 rows; the
        // extra one holds points on the far edge.
        cellSize = MathF.Max(2, MathF.Max(max.X - min.X, max.Y - min.Y) / 128);
        origin = min;
        columns = (int)((max.X - min.X) / cellSize) + 1;
        rows = (int)((max.Y - min.Y) / cellSize) + 1;
        cells = SortIntoCells();
        portals = [.. Enumerable.Range(0, this.polygons.Length).Select(PortalsOf)];
        (Islands, IslandCount) = FindIslands();
    }

    public int PolygonCount => polygons.Length;

    public ReadOnlySpan<Vector3> Polygon(int index) => polygons[index];

    /// <summary>For each polygon, the number of the island that it belongs to. An island is a connected part of the
    /// ground.</summary>
    public int[] Islands { get; }
    public int IslandCount { get; }

    /// <summary>The parts of a polygon's edges that lead to no neighbour. Left and right are as seen from
    /// within.</summary>
    public IEnumerable<(Vector3 left, Vector3 right)> Borders(int polygon)
    {
        var points = polygons[polygon];
        for (var i = 0; i < points.Length; i++)
        {
            var a = points[i];
            var b = points[(i + 1) % points.Length];
            var length = Vector2.Distance(Level(a), Level(b));
            var direction = Level(b - a);
            if (length < ShortestPortal)
                continue;
            // Divided only after the length check, so a tiny edge can't cause a division by zero.
            // As a unit vector, it makes the dot and cross products below distances in metres.
            direction /= length;
            var open = new List<(float from, float to)>();
            foreach (var portal in portals[polygon])
            {
                var from = Vector2.Dot(Level(portal.Left - a), direction);
                var to = Vector2.Dot(Level(portal.Right - a), direction);
                // A portal belongs to this edge if both its ends lie on the edge's line and it
                // runs from a towards b, as FindPortal creates it.
                if (from < to && IsOn(portal.Left) && IsOn(portal.Right))
                    open.Add((from, to));
            }
            // The sweep below needs the stretches by ascending start. With portals at 2–4 and 3–6
            // on an edge of 10 m, it returns 0–2 and 6–10.
            open.Sort();
            var covered = 0f;
            foreach (var (from, to) in open)
            {
                if (from - covered > ShortestPortal)
                    yield return (Vector3.Lerp(a, b, covered / length), Vector3.Lerp(a, b, from / length));
                // Portals may overlap, so a short one inside a longer one must not move the
                // covered end back.
                covered = MathF.Max(covered, to);
            }
            if (length - covered > ShortestPortal)
                yield return (Vector3.Lerp(a, b, covered / length), b);

            bool IsOn(Vector3 point) => MathF.Abs(Cross(direction, Level(point - a))) < Gap;
        }
    }

    internal ReadOnlySpan<Portal> Portals(int polygon) => portals[polygon];

    /// <summary>Height of the ground at a point within a polygon or near it.</summary>
    internal float HeightAt(int polygon, Vector3 point)
    {
        // Solves the plane equation for Y, so the plane must not be vertical. The point's own
        // height has no influence.
        ref readonly var plane = ref planes[polygon];
        return -(plane.Normal.X * point.X + plane.Normal.Z * point.Z + plane.D) / plane.Normal.Y;
    }

    /// <summary>Finds the polygon nearest to a point, and the nearest point on it.</summary>
    internal int Nearest(Vector3 point, float radius, out Vector3 nearest, out float distance)
    {
        // For a point on the ground, only the cell that it is in has to be searched.
        var own = (
            (int)MathF.Floor((point.X - origin.X) / cellSize),
            (int)MathF.Floor((point.Z - origin.Y) / cellSize)
        );
        // The distance starts as the radius and only shrinks, so it is both the search limit and
        // the best result so far. If nothing is found, the result is -1 and the distance is still
        // the radius.
        var best = -1;
        nearest = default;
        distance = radius;
        if (own.Item1 >= 0 && own.Item1 < columns && own.Item2 >= 0 && own.Item2 < rows)
            Search(own.Item1, own.Item2, point, ref best, ref nearest, ref distance);
        if (distance == 0 && best >= 0)
            return best;
        // A point too far outside the grid gives a range whose end is before its start, so the
        // loops don't run.
        var (x0, x1) = Range(point.X - origin.X, columns);
        var (z0, z1) = Range(point.Z - origin.Y, rows);
        for (var z = z0; z <= z1; z++)
        for (var x = x0; x <= x1; x++)
            if ((x, z) != own)
                Search(x, z, point, ref best, ref nearest, ref distance);
        return best;

        (int, int) Range(float position, int count) =>
            (
                Math.Max(0, (int)MathF.Floor((position - radius) / cellSize)),
                Math.Min(count - 1, (int)MathF.Floor((position + radius) / cellSize))
            );
    }

    /// <summary>
    /// The cell must lie within the grid. The results of earlier calls are passed in by reference
    /// and replaced only by a better one.
    /// </summary>
    void Search(int x, int z, Vector3 point, ref int best, ref Vector3 nearest, ref float distance)
    {
        var position = Level(point);
        foreach (var polygon in cells[z * columns + x])
        {
            var (min, max) = boxes[polygon];
            // The horizontal distance to the box can't exceed the real distance to the polygon, so
            // this cheap test drops no candidate. Equal distances pass, because the tie is decided
            // below.
            if (Vector2.DistanceSquared(Vector2.Clamp(position, min, max), position) > distance * distance)
                continue;
            var found = Closest(polygon, point);
            var length = Vector3.Distance(found, point);
            // On a tie the lower polygon number wins, so the result doesn't depend on the order of
            // the cells, and a polygon met again in another cell changes nothing. While nothing is
            // found, a distance equal to the radius is still accepted.
            if (length > distance || length == distance && best >= 0 && best <= polygon)
                continue;
            best = polygon;
            nearest = found;
            distance = length;
        }
    }

    /// <summary>The nearest point on a polygon. A point that is only a little above or below the ground counts as on
    /// it, and is returned unchanged.</summary>
    internal Vector3 Closest(int polygon, Vector3 point)
    {
        var points = polygons[polygon];
        var best = default(Vector3);
        var distance = float.MaxValue;
        var inside = true;
        for (var i = 0; i < points.Length; i++)
        {
            var a = points[i];
            var b = points[i + 1 == points.Length ? 0 : i + 1];
            var edge = Level(b - a);
            // Not positive means that the point is on the inner side of this edge or on its line.
            // An edge without horizontal length gives zero and is skipped too, which protects the
            // division below.
            if (Cross(edge, Level(point - a)) <= 0)
                continue;
            inside = false;
            var share = Math.Clamp(Vector2.Dot(Level(point - a), edge) / edge.LengthSquared(), 0, 1);
            var on = Vector3.Lerp(a, b, share);
            var height = point.Y - on.Y;
            // Within this band only the horizontal distance counts: a point 0.3 m outside the edge
            // and 0.5 m above it is 0.3 m away, not 0.58 m.
            if (height is > -NavMeshes.Below and < NavMeshes.Above)
                on.Y = point.Y;
            var length = Vector3.DistanceSquared(on, point);
            if (length < distance)
            {
                best = on;
                distance = length;
            }
        }
        if (!inside)
            return best;
        var ground = HeightAt(polygon, point);
        // Outside the band the point moves straight up or down to the plane, so one that is 3 m
        // above the ground has a distance of 3 m.
        return point.Y - ground is > -NavMeshes.Below and < NavMeshes.Above ? point : point with { Y = ground };
    }

    int[][] SortIntoCells()
    {
        var lists = new List<int>[columns * rows];
        for (var i = 0; i < polygons.Length; i++)
        {
            // No box begins before the origin, so the cast to int rounds down as needed.
            var min = (boxes[i].min - origin) / cellSize;
            var max = (boxes[i].max - origin) / cellSize;
            for (var z = (int)min.Y; z <= Math.Min(rows - 1, (int)max.Y); z++)
            for (var x = (int)min.X; x <= Math.Min(columns - 1, (int)max.X); x++)
                (lists[z * columns + x] ??= []).Add(i);
        }
        return [.. lists.Select(list => list?.ToArray() ?? [])];
    }

    Portal[] PortalsOf(int polygon)
    {
        var found = new List<Portal>();
        var points = polygons[polygon];
        // A set, because the same polygon turns up in many cells and testing it twice would add
        // its portals twice. Sorting also gives the portals a fixed order.
        var near = new SortedSet<int>();
        foreach (var point in points)
        {
            var x = (int)((point.X - origin.X) / cellSize);
            var z = (int)((point.Z - origin.Y) / cellSize);
            // The surrounding cells are included because a neighbour within the permitted gap can
            // lie just across a cell boundary.
            for (var dz = Math.Max(0, z - 1); dz <= Math.Min(rows - 1, z + 1); dz++)
            for (var dx = Math.Max(0, x - 1); dx <= Math.Min(columns - 1, x + 1); dx++)
                near.UnionWith(cells[dz * columns + dx]);
        }
        // A large polygon may have neighbours far from its corners, so the cells along its edges are searched too.
        for (var i = 0; i < points.Length; i++)
        {
            var a = points[i];
            var b = points[(i + 1) % points.Length];
            // Keeps samples less than half a cell apart: an edge of 10 m with cells of 2 m gets 11
            // steps of about 0.91 m.
            var steps = (int)(Vector2.Distance(Level(a), Level(b)) / cellSize * 2) + 1;
            for (var step = 0; step <= steps; step++)
            {
                var cell = (Level(Vector3.Lerp(a, b, (float)step / steps)) - origin) / cellSize;
                near.UnionWith(
                    cells[Math.Clamp((int)cell.Y, 0, rows - 1) * columns + Math.Clamp((int)cell.X, 0, columns - 1)]
                );
            }
        }
        foreach (var other in near)
            if (other != polygon)
                FindPortal(polygon, other, found);
        return [.. found];
    }

    /// <summary>
    /// Adds a portal for each pair of edges that touch, seen from the first polygon only. The way
    /// back is added when PortalsOf runs for the other one.
    /// </summary>
    void FindPortal(int from, int to, List<Portal> found)
    {
        var ours = polygons[from];
        var theirs = polygons[to];
        for (var i = 0; i < ours.Length; i++)
        {
            var a = ours[i];
            var b = ours[(i + 1) % ours.Length];
            var length = Vector2.Distance(Level(a), Level(b));
            if (length < ShortestPortal)
                continue;
            var direction = Level(b - a) / length;
            for (var j = 0; j < theirs.Length; j++)
            {
                // Neighbours on opposite sides of an edge run along it in opposite directions.
                // Swapping the ends makes c to d run the same way as a to b.
                var c = theirs[(j + 1) % theirs.Length];
                var d = theirs[j];
                if (MathF.Abs(Cross(direction, Level(c - a))) > Gap || MathF.Abs(Cross(direction, Level(d - a))) > Gap)
                    continue;
                var start = Vector2.Dot(Level(c - a), direction);
                var end = Vector2.Dot(Level(d - a), direction);
                // The other edge runs the same way as ours, so its polygon is on the same side and
                // not across the edge.
                if (end <= start)
                    continue;
                // The shared stretch, in metres from a. If ours is 4 m long and theirs covers 3 to
                // 7, the portal covers 3 to 4, which is 0 to 0.25 of their edge.
                var low = MathF.Max(0, start);
                var high = MathF.Min(length, end);
                if (high - low < ShortestPortal)
                    continue;
                var left = Vector3.Lerp(a, b, low / length);
                var right = Vector3.Lerp(a, b, high / length);
                var otherLeft = Vector3.Lerp(c, d, (low - start) / (end - start));
                var otherRight = Vector3.Lerp(c, d, (high - start) / (end - start));
                // Heights are compared at both ends of the shared stretch, so edges that meet at
                // one end but drift apart in height don't connect. The portal's points are taken
                // from our edge.
                if (MathF.Abs(left.Y - otherLeft.Y) < Step && MathF.Abs(right.Y - otherRight.Y) < Step)
                    found.Add(new Portal(to, left, right));
            }
        }
    }

    (int[], int) FindIslands()
    {
        var islands = new int[polygons.Length];
        // -1 marks a polygon not yet reached. If only polygons 0 and 2 of four are connected, the
        // result is 0, 1, 0, 2 and a count of 3.
        Array.Fill(islands, -1);
        var count = 0;
        var pending = new Stack<int>();
        for (var i = 0; i < islands.Length; i++)
        {
            if (islands[i] >= 0)
                continue;
            islands[i] = count;
            pending.Push(i);
            while (pending.TryPop(out var polygon))
                foreach (var portal in portals[polygon])
                {
                    if (islands[portal.To] >= 0)
                        continue;
                    // Numbered before it is pushed, so no polygon enters the stack twice and
                    // cycles end.
                    islands[portal.To] = count;
                    pending.Push(portal.To);
                }
            count++;
        }
        return (islands, count);
    }

    /// <summary>Puts the points in the order in which the inside is to the right of each edge, seen from
    /// above.</summary>
    static Vector3[] Clockwise(Vector3[] polygon)
    {
        // Twice the signed area. The square (0,0), (0,1), (1,1), (1,0) in X and Z gives -2 and
        // keeps its order.
        var area = 0f;
        for (var i = 0; i < polygon.Length; i++)
            area += Cross(Level(polygon[i]), Level(polygon[(i + 1) % polygon.Length]));
        return area <= 0 ? polygon : [.. polygon.Reverse()];
    }

    /// <summary>
    /// Needs at least one corner, since Aggregate without a seed throws on an empty sequence.
    /// </summary>
    static (Vector2 min, Vector2 max) BoxOf(Vector3[] polygon) =>
        (polygon.Select(Level).Aggregate(Vector2.Min), polygon.Select(Level).Aggregate(Vector2.Max));

    static Plane PlaneOf(Vector3[] polygon)
    {
        var normal = Vector3.Zero;
        var center = Vector3.Zero;
        for (var i = 0; i < polygon.Length; i++)
        {
            var a = polygon[i];
            var b = polygon[(i + 1) % polygon.Length];
            // Sums over all edges instead of using three corners, so collinear corners do no harm
            // and a slightly uneven polygon gets an averaged plane. The order from Clockwise makes
            // the normal point up.
            normal += new Vector3((a.Y - b.Y) * (a.Z + b.Z), (a.Z - b.Z) * (a.X + b.X), (a.X - b.X) * (a.Y + b.Y));
            center += a / polygon.Length;
        }
        normal = Vector3.Normalize(normal);
        return new Plane(normal, -Vector3.Dot(normal, center));
    }

    /// <summary>The horizontal part of a vector.</summary>
    internal static Vector2 Level(Vector3 vector) => new(vector.X, vector.Z);

    /// <summary>
    /// Negative if b points to the right of a, which is the inner side of an edge, and zero if they
    /// are parallel. If a has length 1, the absolute value is the distance of b from the line along
    /// a.
    /// </summary>
    internal static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
