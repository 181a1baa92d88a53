/*
 * Traces arcs, circles and rounded rectangles as vertices that UIFigure turns into triangles.
 * IsFan sets the layout that Trace has to deliver: the centre followed by the rim for filled
 * figures, or pairs of outer and inner points for borders. Circles are arcs with a full turn, and
 * UIRoundRect reuses the rim of its base as a fan. Segments and Sectors are divisors and must be
 * at least 1.
 */
namespace Kestro.UI;

public class UIArc : UIFigure
{
    public int Segments { get; set; } = 10;
    public float From { get; set; }
    public float To { get; set; } = MathF.PI / 2;
    protected override bool IsFan => true;

    protected override void Trace(List<FigureVertex> vertices, Rect rect) =>
        DrawFunctions.DrawArc(vertices, rect, To, From, Segments, Color);
}

public sealed class UICircle : UIArc
{
    public UICircle() => To = MathF.Tau;
}

public class UIArcBorder : UIFigure
{
    public bool UseEndColor { get; set; }
    public Color EndColor { get; set; }
    public float Width { get; set; } = 10;
    public int Segments { get; set; } = 10;
    public float From { get; set; }
    public float To { get; set; } = MathF.PI / 2;

    public void SetAllColor(Color color) => Color = EndColor = color;

    /// <summary>
    /// The strip starts at To, so Color applies there and blends into EndColor towards From.
    /// </summary>
    protected override void Trace(List<FigureVertex> vertices, Rect rect) =>
        DrawFunctions.DrawCone(vertices, rect, Width, To, From, Segments, Color, UseEndColor ? EndColor : Color);
}

public sealed class UICircleBorder : UIArcBorder
{
    public UICircleBorder() => To = MathF.Tau;
}

public class UIRoundRectBorder : UIFigure
{
    public float Width { get; set; } = 10;
    public float RadiusUpRight { get; set; } = 10;
    public float RadiusUpLeft { get; set; } = 10;
    public float RadiusBottomLeft { get; set; } = 10;
    public float RadiusBottomRight { get; set; } = 10;

    /// <summary>Number of segments in each corner.</summary>
    public int Sectors { get; set; } = 10;
    public float ChangeAllRadius
    {
        set => RadiusUpRight = RadiusUpLeft = RadiusBottomLeft = RadiusBottomRight = value;
    }

    protected override void Trace(List<FigureVertex> vertices, Rect rect)
    {
        // Fill takes vertex 0 for each triangle of a fan, so the centre must come first.
        if (IsFan)
            vertices.Add(DrawFunctions.At(rect, rect.Center, Color));
        // The order must match the corner numbers in AddRim, counter-clockwise from the upper
        // right.
        ReadOnlySpan<float> radii = [RadiusUpRight, RadiusUpLeft, RadiusBottomLeft, RadiusBottomRight];
        for (var corner = 0; corner < 4; corner++)
        for (var step = 0; step <= Sectors; step++)
            AddRim(vertices, rect, corner, radii[corner], (float)step / Sectors);
        // Repeats the first rim position to close the gap between the last corner and the first.
        AddRim(vertices, rect, 0, RadiusUpRight, 0);
    }

    void AddRim(List<FigureVertex> vertices, Rect rect, int corner, float radius, float share)
    {
        // In a rect of 100 by 60 with radius 10, corner 0 has its arc centre at (40, 20) from the
        // middle, and share 0 gives (50, 20) on the right edge.
        var quarter = new Vector2(corner is 0 or 3 ? 1 : -1, corner < 2 ? 1 : -1);
        var center = rect.Center + quarter * (rect.Size / 2 - new Vector2(radius));
        var direction = DrawFunctions.Direction((corner + share) * MathF.PI / 2);
        vertices.Add(DrawFunctions.At(rect, center + direction * radius, Color));
        if (!IsFan)
            vertices.Add(DrawFunctions.At(rect, center + direction * (radius - Width), Color));
    }
}

public sealed class UIRoundRect : UIRoundRectBorder
{
    /// <summary>
    /// Width has no effect here, since AddRim leaves out the inner points of a fan.
    /// </summary>
    protected override bool IsFan => true;
}
