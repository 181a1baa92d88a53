/*
 * Blends two sets of layout values by the aspect of the screen and writes them to the rectangle.
 * The position comes first, optionally without its Y; the side offsets follow only when the share
 * is above 0.
 */
namespace Kestro.UI.Base;

/// <summary>Adjusts the position of its object to the screen, once when it wakes up: between its position on a 16:9
/// screen and its position on a 19.5:9 screen.</summary>
public sealed class UIIphoneXFixer : SceneBehaviour
{
    const float NormalAspect = 16 / 9f,
        AspectDifference = 0.38755548f;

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
        // An 18:9 screen gives (2 - 1.778) / 0.3876, about 0.57; screens narrower than 16:9 get 0.
        var share = Math.Clamp(
            (Stage.Picture.Screen.X / Stage.Picture.Screen.Y - NormalAspect) / AspectDifference,
            0,
            1
        );
        var position = Vector2.Lerp(AnchorePosition16x9, AnchorePositionOnXIphone, share);
        rect.AnchoredPosition = YDontChange ? position with { Y = rect.AnchoredPosition.Y } : position;
        if (share == 0)
            return;
        if (ChangeLeft)
            rect.OffsetMin = rect.OffsetMin with { X = float.Lerp(Left16x9, LeftOnXIphone, share) };
        // The right values are margins, so a blended 40 becomes an OffsetMax.X of -40.
        if (ChangeRight)
            rect.OffsetMax = rect.OffsetMax with { X = -float.Lerp(Right16x9, RightOnXIphone, share) };
    }
}
