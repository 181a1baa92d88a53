namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Background of a screen: a colour that is darker at the bottom, with a drifting pattern. The pattern is moved by
/// the shader, so that no mesh is rebuilt.
/// </summary>
public sealed class Ground : SceneBehaviour, IRectListener
{
    const float ChangeSeconds = 0.5f,
        PlumRed = 0.52f;
    static readonly ShaderProperty Offset = "_PatternTex_Offset",
        Tiling = "_Tiling";

    Tween? _change;
    Color _defaultBottom;

    public Box Box { get; set; } = null!;

    /// <summary>Light over the background, in a lighter tone of its colour.</summary>
    public Graphic? Light { get; set; }

    /// <summary>Length of a side of the pattern's tile, in points.</summary>
    public float Tile { get; set; } = 320;

    /// <summary>Speed of the pattern in points per second.</summary>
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
        // All copies of a template share its material, so this one needs its own.
        Box.Material = Box.Material!.Copy();
        _defaultBottom = Box.Bottom ?? Box.Color;
    }

    protected override void OnFrame(in FrameTime time)
    {
        // A warm colour that fades to blue would pass through brown, so it fades to plum instead.
        var warmth = Math.Max(0, Box.Color.R - Box.Color.B);
        Box.Bottom = _defaultBottom with { R = float.Lerp(_defaultBottom.R, PlumRed, warmth) };
        Light?.Color = Box.Color.Lighter(0.3f).WithAlpha(Light.Color.A);
        var x = time.UnscaledElapsed * Drift.X / Tile % 1;
        var y = time.UnscaledElapsed * Drift.Y / Tile % 1;
        Box.Material!.SetVector(Offset, new Vector4((float)-x, (float)y, 0, 0));
    }
}
