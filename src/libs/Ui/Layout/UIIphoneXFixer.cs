namespace Kestro.UI.Base;

/// <summary>Once, when it wakes: places its object between where it stands on a 16:9 screen and where on a 19.5:9
/// one.</summary>
public sealed class UIIphoneXFixer : SceneBehaviour
{
    const float Usual = 16 / 9f,
        Longer = 0.38755548f;

    public Vector2 AnchorePosition16x9 { get; set; }
    public Vector2 AnchorePositionOnXIphone { get; set; }
    public bool YDontChange { get; set; }
    public bool ChangeLeft { get; set; }
    public bool ChangeRight { get; set; }
    public float Left16x9 { get; set; }
    public float LeftOnXIphone { get; set; }
    public float Right16x9 { get; set; }
    public float RightOnXIphone { get; set; }

    protected override void OnAwake()
    {
        var rect = Object.GetOrAdd<RectTransform>();
        var share = Math.Clamp((Stage.Picture.Screen.X / Stage.Picture.Screen.Y - Usual) / Longer, 0, 1);
        var position = Vector2.Lerp(AnchorePosition16x9, AnchorePositionOnXIphone, share);
        rect.AnchoredPosition = YDontChange ? position with { Y = rect.AnchoredPosition.Y } : position;
        if (share == 0)
            return;
        if (ChangeLeft)
            rect.OffsetMin = rect.OffsetMin with { X = float.Lerp(Left16x9, LeftOnXIphone, share) };
        if (ChangeRight)
            rect.OffsetMax = rect.OffsetMax with { X = -float.Lerp(Right16x9, RightOnXIphone, share) };
    }
}
