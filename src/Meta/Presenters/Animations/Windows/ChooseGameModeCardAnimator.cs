/*
 * Moves a card between its chosen and its unchosen look. Active and Inactive both go through
 * Change, which replaces the animator's current sequence, so the last call wins. The tweens are
 * given only target values, so a reversal midway sets out from the look the card has then.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Animates the card of a game mode: when it is chosen, it grows, lifts its header and shows its description.
/// </summary>
public sealed class ChooseGameModeCardAnimator : TweenAnimator
{
    public RectTransform CardScale { get; set; } = null!;
    public RectTransform ImageScale { get; set; } = null!;
    public RectTransform LayoutHeaderPosition { get; set; } = null!;
    public RectTransform LblDescriptionPosition { get; set; } = null!;
    public CanvasGroup FrameAlpha { get; set; } = null!;
    public CanvasGroup LblDescriptionAlpha { get; set; } = null!;

    /// <summary>Whether the description is always shown, even if the card isn't chosen.</summary>
    public bool StaticDescription { get; set; }
    public Vector2 ActiveSize { get; set; } = new(278.4f, 393.6f);
    public Vector2 InactiveSize { get; set; } = new(272, 366.8f);
    public float HeaderActivePosition { get; set; } = 52.8f;
    public float HeaderInactivePosition { get; set; } = 22.4f;
    public float AnimationDuration { get; set; } = 0.3f;

    /// <summary>
    /// Hides only the frame; size, header and description keep their values until the first change.
    /// </summary>
    public void InitialSetup() => FrameAlpha.Alpha = 0;

    /// <summary>
    /// The callback comes after the tweens, and is dropped if another change replaces the sequence
    /// first.
    /// </summary>
    public void Active(Action? callback = null) => Change(isChosen: true).Append(() => callback?.Invoke());

    public void Inactive() => Change(isChosen: false);

    Sequence Change(bool isChosen)
    {
        var time = AnimationDuration;
        var change = InitSequence()
            .Append(CardScale.SizeTo(isChosen ? ActiveSize : InactiveSize, time))
            .Join(FrameAlpha.FadeTo(isChosen ? 1 : 0, 0.1f))
            .Join(ImageScale.ScaleTo(isChosen ? 1.2f : 1, time))
            .Join(LayoutHeaderPosition.MoveYTo(isChosen ? HeaderActivePosition : HeaderInactivePosition, time))
            .Join(LayoutHeaderPosition.TiltTo(isChosen ? 2 : 0, time));
        // A static description is made opaque at once and isn't moved; otherwise it moves and
        // fades along with the card.
        if (!StaticDescription)
            return change
                .Join(LblDescriptionPosition.MoveYTo(isChosen ? 12.8f : 10.4f, time))
                .Join(LblDescriptionAlpha.FadeTo(isChosen ? 1 : 0, time));
        LblDescriptionAlpha.Alpha = 1;
        return change;
    }
}
