namespace Kestro.UI;

/// <summary>The vertices of figures. Angles are radians, from the right upwards.</summary>
public static class DrawFunctions
{
    /// <summary>A fan.</summary>
    public static void DrawArc(List<FigureVertex> vertices, Rect rect, float from, float to, int segments, Color color)
    {
        vertices.Add(At(rect, rect.Center, color));
        for (var i = 0; i <= segments; i++)
            vertices.Add(At(rect, rect.Center + Way(float.Lerp(from, to, (float)i / segments)) * rect.Size / 2, color));
    }

    /// <summary>A strip along the rim.</summary>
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
            var way = Way(float.Lerp(from, to, share));
            var mixed = Color.Lerp(color, endColor, share);
            vertices.Add(At(rect, rect.Center + way * rect.Size / 2, mixed));
            vertices.Add(At(rect, rect.Center + way * (rect.Size / 2 - new Vector2(width)), mixed));
        }
    }

    /// <summary>A strip with pointed joints.</summary>
    /// <param name="singleTextureCoordinate">The sprite is stretched over the whole line, not over each piece.</param>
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
            var before = normals[Math.Max(0, i - 1)];
            var sum = before + normals[Math.Min(i, normals.Length - 1)];
            var turnsBack = sum.LengthSquared() < 1e-10f;
            var half = (turnsBack ? before / 2 : sum / sum.LengthSquared()) * side * width;
            if (turnsBack)
                side = -side;
            var u = singleTextureCoordinate ? (points[i].X - points[0].X) / (points[^1].X - points[0].X) : 1 - i % 2;
            vertices.Add(new FigureVertex(points[i] - half, new Vector2(u, 0), color));
            vertices.Add(new FigureVertex(points[i] + half, new Vector2(u, 1), color));
        }
    }

    internal static Vector2 Way(float angle) => new(MathF.Cos(angle), MathF.Sin(angle));

    internal static FigureVertex At(Rect rect, Vector2 point, Color color) =>
        new(point, (point - rect.Min) / rect.Size, color);

    /// <summary>A piece without length takes a neighbour's.</summary>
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
