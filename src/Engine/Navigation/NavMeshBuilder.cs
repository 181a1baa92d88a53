using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

/// <summary>Finds out where a body could stand and walk in a physics world. It looks for ground at the points of a
/// grid, and joins flat areas to large polygons.</summary>
public sealed class NavMeshBuilder
{
    public float CellSize { get; init; } = 0.4f;
    public float Radius { get; init; } = 0.33f;
    public float Height { get; init; } = 1.8f;

    /// <summary>Steps up to this height are no obstacle.</summary>
    public float Climb { get; init; } = 0.7f;

    /// <summary>The steepest slope that can be walked on, in degrees.</summary>
    public float SteepestGround { get; init; } = 48;
    public CollisionFilter Filter { get; init; } = CollisionFilter.Default;

    /// <summary>Returns true for points where nobody should stand, though it would be possible.</summary>
    public Predicate<Vector3> Avoids { get; init; } = _ => false;

    /// <summary>How far the ground may differ from a plane within a polygon, in metres.</summary>
    const float Flatness = 0.06f;

    /// <summary>The greatest number of grid points. For larger levels the grid is made coarser.</summary>
    const int MaxSamples = 60_000;

    /// <summary>A square of ground between four grid points, with the height at each corner.</summary>
    struct Cell
    {
        public float Y00,
            Y10,
            Y01,
            Y11;
        public bool Used;
    }

    public NavMeshData Build(PhysicsWorld physics, in Aabb area)
    {
        var size = MathF.Max(CellSize, MathF.Sqrt(area.Extents.X * area.Extents.Z / MaxSamples));
        var columns = (int)(area.Extents.X / size) + 2;
        var rows = (int)(area.Extents.Z / size) + 2;
        var heights = new float[columns * rows][];
        var origin = area.Min;
        for (var z = 0; z < rows; z++)
        for (var x = 0; x < columns; x++)
            heights[z * columns + x] = FindHeights(
                physics,
                origin.X + x * size,
                origin.Z + z * size,
                area.Max.Y + 1,
                area.Min.Y - 1
            );

        var cells = new Cell[columns * rows][];
        for (var z = 0; z + 1 < rows; z++)
        for (var x = 0; x + 1 < columns; x++)
        {
            var index = z * columns + x;
            if (heights[index].Length == 0)
                continue;
            var found = new List<Cell>();
            foreach (var y in heights[index])
                if (
                    Match(heights[index + 1], y, out var y10)
                    && Match(heights[index + columns], y, out var y01)
                    && Match(heights[index + columns + 1], (y10 + y01) / 2, out var y11)
                )
                    found.Add(
                        new Cell
                        {
                            Y00 = y,
                            Y10 = y10,
                            Y01 = y01,
                            Y11 = y11,
                        }
                    );
            cells[index] = [.. found];
        }

        var polygons = new List<Vector3[]>();
        for (var z = 0; z < rows; z++)
        for (var x = 0; x < columns; x++)
        for (var layer = 0; layer < (cells[z * columns + x]?.Length ?? 0); layer++)
            if (!cells[z * columns + x][layer].Used)
                polygons.Add(GrowPolygon(cells, columns, rows, x, z, layer, origin, size));
        return new NavMeshData(polygons);
    }

    /// <summary>Returns the heights at which a body can stand at a point of the grid, from the top down.</summary>
    float[] FindHeights(PhysicsWorld physics, float x, float z, float top, float bottom)
    {
        hits.Clear();
        if (
            !physics.CastRay(
                new Vector3(x, top, z),
                new Vector3(x, bottom, z),
                Filter,
                hits,
                QueryInteraction.IgnoreTriggers
            )
        )
            return [];
        hits.Sort((a, b) => b.Position.Y.CompareTo(a.Position.Y));
        found.Clear();
        var ceiling = float.MaxValue;
        var steepest = (float)Math.Cos(SteepestGround * MathF.PI / 180);
        foreach (var hit in hits)
        {
            var y = hit.Position.Y;
            var isFree = ceiling - y > Height;
            if (isFree || ceiling - y > 0.01f)
                ceiling = y;
            if (isFree && hit.SurfaceNormal.Y > steepest && HasRoom(physics, hit.Position) && !Avoids(hit.Position))
                found.Add(y);
        }
        return [.. found];
    }

    readonly List<RayHit> hits = [];
    readonly List<float> found = [];

    bool HasRoom(PhysicsWorld physics, Vector3 feet) =>
        !physics.OverlapCapsule(
            feet + Vector3.UnitY * (Climb + Radius),
            feet + Vector3.UnitY * MathF.Max(Climb + Radius, Height - Radius),
            Radius,
            Filter,
            QueryInteraction.IgnoreTriggers
        );

    bool Match(float[] heights, float y, out float match)
    {
        match = float.MaxValue;
        foreach (var height in heights)
            if (MathF.Abs(height - y) < MathF.Abs(match - y))
                match = height;
        return MathF.Abs(match - y) <= Climb;
    }

    /// <summary>Finds a large rectangle of flat cells. It is extended to the right as far as possible, and then
    /// forward.</summary>
    static Vector3[] GrowPolygon(
        Cell[][] cells,
        int columns,
        int rows,
        int x,
        int z,
        int layer,
        Vector3 origin,
        float size
    )
    {
        var first = cells[z * columns + x][layer];
        var slopeX = first.Y10 - first.Y00;
        var slopeZ = first.Y01 - first.Y00;
        var width = 1;
        var depth = 1;
        cells[z * columns + x][layer].Used = true;
        if (Fits(first, 0, 0))
        {
            while (x + width < columns && Find(x + width, z) is var next and >= 0)
            {
                cells[z * columns + x + width][next].Used = true;
                width++;
            }
            while (z + depth < rows && Enumerable.Range(x, width).All(column => Find(column, z + depth) >= 0))
            {
                for (var column = x; column < x + width; column++)
                    cells[(z + depth) * columns + column][Find(column, z + depth)].Used = true;
                depth++;
            }
        }
        return [Corner(0, 0), Corner(0, depth), Corner(width, depth), Corner(width, 0)];

        bool Fits(in Cell cell, int dx, int dz) =>
            Near(cell.Y00, dx, dz)
            && Near(cell.Y10, dx + 1, dz)
            && Near(cell.Y01, dx, dz + 1)
            && Near(cell.Y11, dx + 1, dz + 1);
        bool Near(float y, int dx, int dz) => MathF.Abs(first.Y00 + dx * slopeX + dz * slopeZ - y) < Flatness;

        int Find(int cellX, int cellZ)
        {
            var here = cells[cellZ * columns + cellX];
            for (var i = 0; i < (here?.Length ?? 0); i++)
                if (!here![i].Used && Fits(here[i], cellX - x, cellZ - z))
                    return i;
            return -1;
        }

        Vector3 Corner(int dx, int dz) =>
            new(origin.X + (x + dx) * size, first.Y00 + dx * slopeX + dz * slopeZ, origin.Z + (z + dz) * size);
    }
}
