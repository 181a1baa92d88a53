/*
 * Plays one looped sequence: the main slide leaves, each other slide enters, rests and leaves, and
 * the main slide enters again. Slides come in from their position minus MoveOffset and go out
 * towards the position plus MoveOffset. Stop brings back the rest state, with just the main slide
 * visible.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Shows slides in turn without end: each replaces the one before, beginning with the main slide.</summary>
public sealed class SlidesRotationAnimator : TweenAnimator
{
    public CanvasGroup MainSlide { get; set; } = null!;
    public CanvasGroup[] Slides { get; set; } = [];
    public Vector2 MainSlidePosition { get; set; }

    /// <summary>Rest position of each slide, in the order of <see cref="Slides"/>.</summary>
    public Vector2[] SlidesPositions { get; set; } = [];
    public float Duration { get; set; } = 0.3f;
    public float PauseDuration { get; set; } = 2;
    public Vector2 MoveOffset { get; set; }
    public bool PlayOnEnable { get; set; }

    /// <summary>
    /// Sets no alpha itself, so it expects the state that Stop leaves: the main slide at 1 and the
    /// others at 0.
    /// </summary>
    public void StartAnimation()
    {
        var round = InitSequence().Looped();
        Leave(round, MainSlide, MainSlidePosition);
        for (var i = 0; i < Slides.Length; i++)
        {
            // Slides and SlidesPositions are matched by index; a shorter array of positions throws
            // here.
            Enter(round, Slides[i], SlidesPositions[i]);
            Leave(round, Slides[i], SlidesPositions[i]);
        }
        Enter(round, MainSlide, MainSlidePosition);
    }

    public override void Stop(bool complete = false)
    {
        base.Stop(complete);
        // Comes after the base call, so that values written by the ending sequence do not remain.
        SetSlide(MainSlide, MainSlidePosition, 1);
        for (var i = 0; i < Slides.Length; i++)
            SetSlide(Slides[i], SlidesPositions[i], 0);
    }

    protected override void OnEnabled()
    {
        if (PlayOnEnable)
            StartAnimation();
    }

    /// <summary>
    /// The move of zero length puts the slide on its entry side while it is still invisible. With
    /// the defaults, entering and resting take 0.3 + 2 seconds.
    /// </summary>
    void Enter(Sequence round, CanvasGroup slide, Vector2 position) =>
        round
            .Append(RectOf(slide).MoveTo(position - MoveOffset, 0))
            .Append(slide.FadeTo(1, Duration))
            .Join(RectOf(slide).MoveTo(position, Duration))
            .Append(PauseDuration);

    void Leave(Sequence round, CanvasGroup slide, Vector2 position) =>
        round.Append(slide.FadeTo(0, Duration)).Join(RectOf(slide).MoveTo(position + MoveOffset, Duration));

    static void SetSlide(CanvasGroup slide, Vector2 position, float alpha)
    {
        slide.Alpha = alpha;
        RectOf(slide).AnchoredPosition = position;
    }

    static RectTransform RectOf(CanvasGroup slide) => slide.Object.Get<RectTransform>()!;
}
