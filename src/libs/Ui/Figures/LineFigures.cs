/*
 * Draws figures that consist of one continuous line by handing their points to
 * DrawFunctions.DrawLine.
 */
namespace Kestro.UI;

public sealed class UILine : UIFigure
{
    public bool SingleTexturCord { get; set; }
    /// <summary>
    /// Used directly as positions, regardless of the rect; fewer than two points draw nothing.
    /// </summary>
    public Vector2[] Points { get; set; } = [];
    public float Width { get; set; } = 10;

    protected override void Trace(List<FigureVertex> vertices, Rect rect) =>
        DrawFunctions.DrawLine(vertices, Points, Width, Color, SingleTexturCord);
}

/// <summary>Frame with cut corners.</summary>
public sealed class UIFrameRectBorder : UIFigure
{
    public float AngelSize { get; set; }
    public float Width { get; set; } = 10;

    protected override void Trace(List<FigureVertex> vertices, Rect rect)
    {
        // Points follow the middle of the line: size 100 and Width 10 give x = 45, so the outer
        // edge lies at 50.
        var x = (rect.Size.X - Width) / 2;
        var y = (rect.Size.Y - Width) / 2;
        // Makes the cut measure AngelSize along the outer edge: 20 with Width 10 gives about 17.1
        // here.
        var cut = AngelSize - (2 - MathF.Sqrt(2)) * Width / 2;
        // Starts and ends in the middle of the top side, where the two ends meet flush.
        Span<Vector2> points =
        [
            new(0, y),
            new(x - cut, y),
            new(x, y - cut),
            new(x, cut - y),
            new(x - cut, -y),
            new(cut - x, -y),
            new(-x, cut - y),
            new(-x, y - cut),
            new(cut - x, y),
            new(0, y),
        ];
        foreach (ref var point in points)
            point += rect.Center;
        DrawFunctions.DrawLine(vertices, points, Width, Color);
    }
}
