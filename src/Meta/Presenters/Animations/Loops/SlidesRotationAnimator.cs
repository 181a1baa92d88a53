namespace Pexa.Meta.Presenters.Animations;

/// <summary>Slides that take the main one's place in turn, without end.</summary>
public sealed class SlidesRotationAnimator : TweenAnimator
{
    public CanvasGroup MainSlide { get; set; } = null!;
    public CanvasGroup[] Slides { get; set; } = [];
    public Vector2 MainSlidePosition { get; set; }

    /// <summary>One for each slide.</summary>
    public Vector2[] SlidesPositions { get; set; } = [];
    public float Duration { get; set; } = 0.3f;
    public float PauseDuration { get; set; } = 2;
    public Vector2 MoveOffset { get; set; }
    public bool PlayOnEnable { get; set; }

    public void StartAnimation()
    {
        var round = InitSequence().Looped();
        Leave(round, MainSlide, MainSlidePosition);
        for (var i = 0; i < Slides.Length; i++)
        {
            Enter(round, Slides[i], SlidesPositions[i]);
            Leave(round, Slides[i], SlidesPositions[i]);
        }
        Enter(round, MainSlide, MainSlidePosition);
    }

    public override void Stop(bool complete = false)
    {
        base.Stop(complete);
        Rest(MainSlide, MainSlidePosition, 1);
        for (var i = 0; i < Slides.Length; i++)
            Rest(Slides[i], SlidesPositions[i], 0);
    }

    protected override void OnEnabled()
    {
        if (PlayOnEnable)
            StartAnimation();
    }

    void Enter(Sequence round, CanvasGroup slide, Vector2 place) =>
        round
            .Append(RectOf(slide).MoveTo(place - MoveOffset, 0))
            .Append(slide.FadeTo(1, Duration))
            .Join(RectOf(slide).MoveTo(place, Duration))
            .Append(PauseDuration);

    void Leave(Sequence round, CanvasGroup slide, Vector2 place) =>
        round.Append(slide.FadeTo(0, Duration)).Join(RectOf(slide).MoveTo(place + MoveOffset, Duration));

    static void Rest(CanvasGroup slide, Vector2 place, float alpha)
    {
        slide.Alpha = alpha;
        RectOf(slide).AnchoredPosition = place;
    }

    static RectTransform RectOf(CanvasGroup slide) => slide.Object.Get<RectTransform>()!;
}
