namespace Pexa.Meta.Presenters.Common;

/// <summary>What lies behind a screen: its colour, darker below, with a pattern that drifts without anything being
/// painted anew.</summary>
public sealed class Ground : SceneBehaviour, IRectListener
{
    const float ChangeSeconds = 0.5f,
        PlumRed = 0.52f;
    static readonly ShaderProperty Offset = "_PatternTex_Offset",
        Tiling = "_Tiling";

    Tween? _change;
    Color _depth;

    public Box Box { get; set; } = null!;

    /// <summary>It shines in a lighter tone of the ground.</summary>
    public Graphic? Light { get; set; }

    /// <summary>The side of one tile of the pattern, in points.</summary>
    public float Tile { get; set; } = 320;

    /// <summary>Points a second.</summary>
    public Vector2 Drift { get; set; } = new(-14, 9);

    public void SetColor(Color color, bool atOnce = false)
    {
        _change?.Kill();
        if (atOnce)
            Box.Color = color;
        else
            _change = Box.ColorTo(color, ChangeSeconds).Unscaled();
    }

    public void OnRectChanged() => Box.Material!.SetVector(Tiling, new Vector4(Box.Rect.Size / Tile, 0, 0));

    protected override void OnAwake()
    {
        // The template's material is shared by all its copies.
        Box.Material = Box.Material!.Copy();
        _depth = Box.Bottom ?? Box.Color;
    }

    protected override void OnFrame(in FrameTime time)
    {
        // On its way down to blue a warm colour would pass through brown, so it ends in plum.
        var warmth = Math.Max(0, Box.Color.R - Box.Color.B);
        Box.Bottom = _depth with { R = float.Lerp(_depth.R, PlumRed, warmth) };
        Light?.Color = Box.Color.Lighter(0.3f).WithAlpha(Light.Color.A);
        var x = time.UnscaledElapsed * Drift.X / Tile % 1;
        var y = time.UnscaledElapsed * Drift.Y / Tile % 1;
        Box.Material!.SetVector(Offset, new Vector4((float)-x, (float)y, 0, 0));
    }
}
