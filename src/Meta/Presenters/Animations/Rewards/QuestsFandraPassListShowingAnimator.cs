/*
 * Moves the rows by their anchored positions, which the layout also controls, so the layout is off
 * during a flight and is switched on and rebuilt at the end. PlayIntro first calls Rest to bring
 * the rows to their proper places, and FlyIn takes these as goals. PlayOutro starts from wherever
 * the rows are. Both end in Finish, which arranges the list before it raises the event. Enabling
 * the object plays the intro if there are rows.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Flies the rows of a list in from the left, one after the other, and out again. The list's layout is switched off
/// meanwhile.
/// </summary>
public sealed class QuestsFandraPassListShowingAnimator : TweenAnimator
{
    const float RisingShare = 0.55f;
    const float FadeOutShare = 0.8f;

    readonly ReactiveEvent<Unit> _onIntroFinish = new();
    readonly ReactiveEvent<Unit> _onOutroFinish = new();

    /// <summary>Rows of the list, from top to bottom.</summary>
    public RectTransform[] Quests { get; set; } = [];
    public VerticalGroup Layout { get; set; } = null!;
    public float DurationPerQuest { get; set; } = 0.6f;
    public float DelayBetween { get; set; } = 0.15f;
    public float StartOverlap { get; set; } = 0.1f;
    public float ArcHeight { get; set; } = 16;
    public float OffscreenOffset { get; set; } = 240;
    public Vector2 SquashScale { get; set; } = new(1.2f, 0.8f);
    public float SquashDuration { get; set; } = 0.25f;
    public float BounceDistance { get; set; } = 8;
    public float BounceDuration { get; set; } = 0.25f;

    public IObservable<Unit> OnIntroFinish => _onIntroFinish;
    public IObservable<Unit> OnOutroFinish => _onOutroFinish;

    public void PlayIntro()
    {
        // Must come before the layout goes off: it rebuilds the list, so FlyIn reads resting
        // places and not positions left by a flight that was broken off.
        Rest();
        Layout.Enabled = false;
        var flight = DurationPerQuest + Math.Max(SquashDuration, BounceDuration);
        // By default 0.6 + 0.25 + 0.15 - 0.1 = 0.9 s, so the third row starts at 1.8 s. The lower
        // bound keeps the rows in order when StartOverlap is large.
        var step = Math.Max(0.01f, flight + DelayBetween - StartOverlap);
        var intro = InitSequence();
        foreach (var (i, row) in Quests.Index())
            intro.Insert(step * i, FlyIn(row));
        intro.OnComplete(() => Finish(_onIntroFinish));
    }

    /// <summary>Flies the rows out, beginning with the lowest.</summary>
    public void PlayOutro()
    {
        Layout.Enabled = false;
        var outro = InitSequence();
        // Each row takes its flight and the pause before the next one starts, 0.75 s by default.
        // Its fade is over after 0.48 s.
        foreach (var row in Enumerable.Reverse(Quests))
            outro
                .Append(row.MoveXTo(row.AnchoredPosition.X - OffscreenOffset, DurationPerQuest))
                .Join(GroupOf(row).FadeTo(0, DurationPerQuest * FadeOutShare))
                .Append(DelayBetween);
        outro.OnComplete(() => Finish(_onOutroFinish));
    }

    /// <summary>Stops the animation and shows all rows where the layout puts them.</summary>
    public void Rest()
    {
        Stop();
        foreach (var row in Quests)
        {
            GroupOf(row).Alpha = 1;
            row.Scale = Vector3.One;
        }
        Arrange();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (Quests.Length > 0)
            PlayIntro();
    }

    static CanvasGroup GroupOf(RectTransform row) => row.Object.GetOrAdd<CanvasGroup>();

    Sequence FlyIn(RectTransform row)
    {
        var target = row.AnchoredPosition;
        // Half way across and ArcHeight above the goal. With the defaults the row starts 240 to
        // the left, is here after 0.33 s and lands after 0.6 s.
        var top = target + new Vector2(-OffscreenOffset / 2, ArcHeight);
        row.AnchoredPosition = target with { X = target.X - OffscreenOffset };
        GroupOf(row).Alpha = 0;
        return new Sequence()
            .Append(row.MoveTo(top, DurationPerQuest * RisingShare).Eased(Ease.Linear))
            .Append(row.MoveTo(target, DurationPerQuest * (1 - RisingShare)))
            .Append(row.ScaleXTo(SquashScale.X, SquashDuration).Eased(Motion.Bump))
            .Join(row.ScaleYTo(SquashScale.Y, SquashDuration).Eased(Motion.Bump))
            .Join(row.MoveXTo(target.X + BounceDistance, BounceDuration).Eased(Motion.Bump))
            .Insert(0, GroupOf(row).FadeTo(1, DurationPerQuest));
    }

    void Finish(ReactiveEvent<Unit> finished)
    {
        // Restores places but not alpha, so after an outro the rows stay invisible until Rest or
        // PlayIntro.
        Arrange();
        finished.Raise();
    }

    void Arrange()
    {
        Layout.Enabled = true;
        LayoutPass.Rebuild(Layout.Object.GetOrAdd<RectTransform>());
    }
}
