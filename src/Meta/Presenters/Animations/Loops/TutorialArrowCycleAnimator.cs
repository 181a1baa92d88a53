/*
 * Moves an arrow down and up while a ring flashes, grows and fades at set times of the same cycle.
 * StartAnimation puts both in their start state, and after StartDelay calls Cycle, which builds
 * the repeating part.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>An arrow that bobs over a ring, which pulses each time that the arrow comes down.</summary>
public sealed class TutorialArrowCycleAnimator : SimpleCycleAnimator
{
    /// <summary>
    /// FadeDelay is longer than FlashSeconds, so the fade begins once the flash is over and the two
    /// do not write the same alpha.
    /// </summary>
    const float FlashSeconds = 0.05f,
        FadeDelay = 0.06f;

    public RectTransform Arrow { get; set; } = null!;
    public Graphic Circle { get; set; } = null!;
    public Vector2 StartPosition { get; set; }
    public Vector2 FinishPosition { get; set; }
    public float StartAlpha { get; set; } = 1;
    public float StartScale { get; set; } = 1;
    public float FinishScale { get; set; } = 1.08f;
    public float CircleExpansionStart { get; set; } = 0.4f;
    public float CircleExpansionDuration { get; set; } = 0.6f;

    public override void StartAnimation()
    {
        InitSequence().Append(StartDelay).Append(Cycle);
        Arrow.AnchoredPosition = StartPosition;
        Circle.Rect.Scale = new Vector3(StartScale);
        // Keeps the ring invisible through the delay, until the first flash.
        Circle.Color = Color.White.WithAlpha(0);
    }

    /// <summary>
    /// With the defaults the arrow arrives at 1 second and is back at 2. The ring flashes from 0.4
    /// to 0.45, grows until 1.0 and fades from 0.46 to 1.06.
    /// </summary>
    protected override void Cycle() =>
        NewCycle()
            .Append(Arrow.MoveYTo(FinishPosition.Y, Duration).Eased(Ease.InOutSine))
            .Append(Arrow.MoveYTo(StartPosition.Y, Duration).Eased(Ease.InOutSine))
            .Insert(CircleExpansionStart, Circle.FadeTo(StartAlpha, FlashSeconds))
            .Insert(CircleExpansionStart, Circle.Rect.ScaleTo(FinishScale, CircleExpansionDuration))
            .Insert(CircleExpansionStart + FadeDelay, Circle.FadeTo(0, CircleExpansionDuration))
            .Append(Interval);
}
