/*
 * Checks that MeshReduction makes meshes coarser without spoiling their shape, colours or closed
 * surface. Two tests reduce a generated ball, red above and blue below, through Within, which
 * takes the permitted error and can be called repeatedly on one reduction. The third builds a few
 * vertices by hand and checks how ShapeOf merges those that share a position. The helpers at the
 * end build the ball and measure the resulting triangles.
 */
using System.Numerics;
using Engine.Modeling;
using Engine.Rendering;

namespace Engine.Tests.Modeling;

public sealed class MeshReductionTests
{
    /// <summary>
    /// Colours are packed with alpha in the highest byte and red in the lowest.
    /// </summary>
    const uint Red = 0xFF0000FF;
    const uint Blue = 0xFFFF0000;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_ball_keeps_its_shape_and_its_two_colours(bool movesPoints)
    {
        var ball = TwoColouredBall(rows: 40, columns: 60);
        var coarse = new MeshReduction(ball, movesPoints).Within(0.03f);

        // The upper bound demands a real reduction to a third, and the lower one rules out a mesh
        // that has collapsed.
        Assert.InRange(coarse.Vertices.Length, 20, ball.Vertices.Length / 3);
        // The ball has radius 1. The middle of a flat triangle lies inside the sphere that its
        // corners touch, so the range allows more room below 1 than above.
        Assert.All(TrianglesOf(coarse), triangle => Assert.InRange(DistanceFromMiddle(triangle), 0.93f, 1.02f));
        Assert.Equal(0, OpenEdges(coarse));
        // The border between the colours stays where it was.
        Assert.All(coarse.Vertices, vertex => Assert.Equal(vertex.Position.Y >= 0 ? Red : Blue, vertex.Color));
        // Triangles with both colours form the strip along the border. In the full ball that strip
        // lies between about -0.04 and 0.04 in Y, and no corner of it may end up farther than 0.2
        // away.
        Assert.All(
            TrianglesOf(coarse).Where(triangle => triangle.Select(vertex => vertex.Color).Distinct().Count() == 2),
            triangle => Assert.All(triangle, vertex => Assert.InRange(vertex.Position.Y, -0.2f, 0.2f))
        );
    }

    [Fact]
    public void Each_call_goes_on_from_the_last_one()
    {
        var reduction = new MeshReduction(TwoColouredBall(rows: 20, columns: 30));
        // ToList makes the calls run once and in rising order of error. The sequence is read
        // several times below, and without the list each reading would call the same reduction
        // again.
        var sizes = new[] { 0, 0.01f, 0.05f, 0.2f }.Select(error => reduction.Within(error).TriangleCount).ToList();
        Assert.Equal(sizes.OrderDescending(), sizes);
        Assert.True(sizes[^1] < sizes[0] / 4);
    }

    /// <summary>
    /// Four vertices share the corner. The first three differ in colour or meet at an edge and
    /// become one; the fourth faces the opposite way, like the back of a sheet, and stays separate.
    /// </summary>
    [Fact]
    public void A_shape_has_one_vertex_where_colours_and_edges_meet_but_keeps_the_sides_of_a_sheet_apart()
    {
        var corner = new Vector3(1, 1, 1);
        Vertex[] atCorner =
        [
            new(corner, Vector3.UnitX, Red),
            new(corner, Vector3.UnitX, Blue),
            new(corner, Vector3.UnitY, Red),
            new(corner, -Vector3.UnitX, Red),
        ];
        Vertex[] others = [new(Vector3.UnitX, Vector3.UnitX, Red), new(Vector3.UnitY, Vector3.UnitX, Blue)];
        var shape = MeshReduction.ShapeOf(
            new Mesh("corner", [.. atCorner, .. others], [0, 4, 5, 1, 4, 5, 2, 4, 5, 3, 5, 4])
        );

        Assert.Equal(4, shape.Vertices.Length);
        // Old vertices 0, 1 and 2 become 0, vertex 3 becomes 1, and 4 and 5 become 2 and 3. The
        // last triangle, 3 5 4, thus turns into 1 3 2 and keeps its winding.
        Assert.Equal([0, 2, 3, 0, 2, 3, 0, 2, 3, 1, 3, 2], shape.Indices);
        // The merged normal is the sum of two UnitX and one UnitY, made unit length.
        Assert.Equal(Vector3.Normalize(new Vector3(2, 1, 0)), shape.Vertices[0].Normal);
        Assert.Equal(-Vector3.UnitX, shape.Vertices[1].Normal);
        Assert.All(shape.Vertices, vertex => Assert.Equal(uint.MaxValue, vertex.Color));
    }

    /// <summary>
    /// Builds a unit ball from rows that run from the lower pole to the upper and columns that run
    /// around it. On such a ball a point is also its own normal.
    /// </summary>
    static Mesh TwoColouredBall(int rows, int columns)
    {
        var mesh = new MeshBuilder();
        for (var row = 0; row < rows; row++)
        for (var column = 0; column < columns; column++)
        {
            // SinCos returns the sine first. The angle goes from -90 to 90 degrees, so the sine is
            // the height and the cosine the radius of the row.
            var (height, width) = MathF.SinCos((row / (rows - 1f) - 0.5f) * MathF.PI);
            var (z, x) = MathF.SinCos(column * MathF.Tau / columns);
            // At the poles the computed radius may differ slightly from zero. Setting the point
            // exactly makes all columns of the row coincide, which matters because OpenEdges
            // compares positions exactly.
            var isPole = row == 0 || row == rows - 1;
            var point = isPole ? new Vector3(0, MathF.Sign(height), 0) : new Vector3(x * width, height, z * width);
            mesh.Add(point, point);
        }
        // The columns stop one short of the full circle, and closing the grid joins the last to
        // the first.
        mesh.Grid(0, rows, columns, closed: true);
        Vertex[] vertices =
        [
            .. mesh.Vertices.Select(vertex => vertex with { Color = vertex.Position.Y >= 0 ? Red : Blue }),
        ];
        return new Mesh("ball", vertices, [.. mesh.Indices]);
    }

    static IEnumerable<Vertex[]> TrianglesOf(Mesh mesh) =>
        mesh.Indices.Chunk(3).Select(corners => corners.Select(index => mesh.Vertices[index]).ToArray());

    static float DistanceFromMiddle(Vertex[] triangle) =>
        ((triangle[0].Position + triangle[1].Position + triangle[2].Position) / 3).Length();

    /// <summary>Edges that have no triangle on one side, where one would see into the mesh.</summary>
    static int OpenEdges(Mesh mesh)
    {
        // Edges are kept with their direction and by position, not by index, so vertices split by
        // colour still count as one point. Two neighbours with the same winding run along their
        // common edge in opposite directions.
        var edges = new HashSet<(Vector3, Vector3)>();
        foreach (var triangle in TrianglesOf(mesh))
            for (var i = 0; i < 3; i++)
                edges.Add((triangle[i].Position, triangle[(i + 1) % 3].Position));
        // An edge without its reverse is open. One whose ends coincide, as at a pole, is its own
        // reverse and isn't counted.
        return edges.Count(edge => !edges.Contains((edge.Item2, edge.Item1)));
    }
}
