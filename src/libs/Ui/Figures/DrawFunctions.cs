namespace Kestro.UI;

/// <summary>Creates the vertices of figures. Angles are in radians, counter-clockwise from the right.</summary>
public static class DrawFunctions
{
    /// <summary>Adds the vertices of a filled arc as a fan.</summary>
    public static void DrawArc(List<FigureVertex> vertices, Rect rect, float from, float to, int segments, Color color)
    {
        vertices.Add(At(rect, rect.Center, color));
        for (var i = 0; i <= segments; i++)
            vertices.Add(
                At(rect, rect.Center + Direction(float.Lerp(from, to, (float)i / segments)) * rect.Size / 2, color)
            );
    }

    /// <summary>Adds the vertices of an arc's border as a strip.</summary>
    public static void DrawCone(
        List<FigureVertex> vertices,
        Rect rect,
        float width,
        float from,
        float to,
        int segments,
        Color color,
        Color endColor
    )
    {
        for (var i = 0; i <= segments; i++)
        {
            var share = (float)i / segments;
            var direction = Direction(float.Lerp(from, to, share));
            var mixed = Color.Lerp(color, endColor, share);
            vertices.Add(At(rect, rect.Center + direction * rect.Size / 2, mixed));
            vertices.Add(At(rect, rect.Center + direction * (rect.Size / 2 - new Vector2(width)), mixed));
        }
    }

    /// <summary>Adds the vertices of a line with pointed joints as a strip.</summary>
    /// <param name="singleTextureCoordinate">Whether the sprite is stretched over the whole line instead of each
    /// segment.</param>
    public static void DrawLine(
        List<FigureVertex> vertices,
        ReadOnlySpan<Vector2> points,
        float width,
        Color color,
        bool singleTextureCoordinate = false
    )
    {
        if (points.Length < 2)
            return;
        var normals = NormalsOf(points);
        var side = 1;
        for (var i = 0; i < points.Length; i++)
        {
            var previousNormal = normals[Math.Max(0, i - 1)];
            var sum = previousNormal + normals[Math.Min(i, normals.Length - 1)];
            var turnsBack = sum.LengthSquared() < 1e-10f;
            var half = (turnsBack ? previousNormal / 2 : sum / sum.LengthSquared()) * side * width;
            if (turnsBack)
                side = -side;
            var u = singleTextureCoordinate ? (points[i].X - points[0].X) / (points[^1].X - points[0].X) : 1 - i % 2;
            vertices.Add(new FigureVertex(points[i] - half, new Vector2(u, 0), color));
            vertices.Add(new FigureVertex(points[i] + half, new Vector2(u, 1), color));
        }
    }

    internal static Vector2 Direction(float angle) => new(MathF.Cos(angle), MathF.Sin(angle));

    internal static FigureVertex At(Rect rect, Vector2 point, Color color) =>
        new(point, (point - rect.Min) / rect.Size, color);

    /// <summary>Returns the normals of the segments. A segment without length gets the normal of a neighbour.</summary>
    static Vector2[] NormalsOf(ReadOnlySpan<Vector2> points)
    {
        var normals = new Vector2[points.Length - 1];
        for (var i = 0; i < normals.Length; i++)
        {
            var piece = points[i + 1] - points[i];
            normals[i] =
                piece.Length() > 1e-5f ? new Vector2(-piece.Y, piece.X) / piece.Length() : normals[Math.Max(0, i - 1)];
        }
        for (var i = normals.Length - 2; i >= 0; i--)
            if (normals[i] == Vector2.Zero)
                normals[i] = normals[i + 1];
        return normals;
    }
}
