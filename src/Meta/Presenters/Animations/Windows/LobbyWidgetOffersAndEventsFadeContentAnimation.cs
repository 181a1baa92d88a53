/*
 * Slides three pages side by side by one step, so that the new page ends up in the middle. Swipe
 * loads the outer pictures, lines the pages up and moves them together; at the end the current
 * background returns to the middle and the outer ones are switched off.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Swipes the lobby's banner to its next or its previous page.</summary>
public sealed class LobbyWidgetOffersAndEventsFadeContentAnimation : TweenAnimator
{
    public RectTransform CurrentBackground { get; set; } = null!;
    public ExtendedImage NextBackground { get; set; } = null!;
    public ExtendedImage PreviewBackground { get; set; } = null!;

    /// <summary>Horizontal distance from one page to the next.</summary>
    public float NextBackgroundPositionOffset { get; set; }
    public float Duration { get; set; } = 0.4f;
    public BlobAnimationCurve MovementCurve { get; set; } = Motion.Smooth;

    public void Swipe(
        Action? onElementsHidden,
        Action? onFinish,
        string? nextBackgroundPath,
        string? previewBackgroundPath,
        bool swipeNext
    )
    {
        var step = swipeNext ? NextBackgroundPositionOffset : -NextBackgroundPositionOffset;
        var swipe = InitSequence().Append(() => onElementsHidden?.Invoke());
        NextBackground.LoadSpriteByPathOrDisable(nextBackgroundPath);
        PreviewBackground.LoadSpriteByPathOrDisable(previewBackgroundPath);
        foreach (var (index, page) in new[] { CurrentBackground, NextBackground.Rect, PreviewBackground.Rect }.Index())
        {
            // With a step of 300, the pages start at 0, 300 and 600 and end at -300, 0 and 300.
            // Swiping back negates the step, which mirrors this.
            Put(page, index * step);
            swipe.Join(page.MoveXTo((index - 1) * step, Duration).Eased(MovementCurve));
        }
        swipe.Append(() =>
        {
            // Runs while the next page still fills the middle, before the current background is
            // put back there.
            onFinish?.Invoke();
            Put(CurrentBackground, 0);
            NextBackground.Enabled = PreviewBackground.Enabled = false;
        });
    }

    protected override void OnDisabled() => Stop();

    static void Put(RectTransform page, float x) => page.AnchoredPosition = page.AnchoredPosition with { X = x };
}
