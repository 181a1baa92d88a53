/*
 * Plays news on a television in a fixed order: the number of remaining players comes and goes, the
 * screen flickers into other colours, and the number of qualified players comes and goes.
 * PlayFullSequence appends all of this to one sequence with TextIn, TextOut and Flicker, which the
 * smaller public methods run on a sequence of their own. The listener ties it to the game: on a
 * message from the broker it activates the television, starts the sequence, and deactivates the
 * television on completion.
 */
using Pexa.Client.QualificationScene;

namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Shows news on a television: how many players are left, a flicker of the screen, and how many have qualified.
/// </summary>
public sealed class TvEliminationAnimator : TweenAnimator
{
    public const string START_STATE = "Start",
        QUALIFIED_STATE = "Qualified";

    const float SmallText = 0.5f,
        LargeText = 2,
        SettleSeconds = 0.4f;

    public CanvasGroup TextGroup { get; set; } = null!;
    public Graphic Glass { get; set; } = null!;
    public Graphic Scanlines { get; set; } = null!;
    public ColorStatesComponent ColorStatesComponent { get; set; } = null!;
    public PexaTextWrapper News { get; set; } = null!;

    [States(START_STATE, QUALIFIED_STATE)]
    public StateSwitcher Switcher { get; set; } = null!;
    public BlobAnimationCurve TextAppearanceScaleCurve { get; set; } = Motion.Overshoot;
    public BlobAnimationCurve TextDisappearanceScaleCurve { get; set; } = Motion.Smooth;
    public string QualifiedAlias { get; set; } = "QualifiedPlayers";
    public string RemindAlias { get; set; } = "RemainPlayers";
    public float TextAppearanceDuration { get; set; } = 0.4f;
    public float TextDisappearanceDuration { get; set; } = 0.32f;
    public float StartTextStayDuration { get; set; } = 1;
    public float QualifiedTextStayDuration { get; set; } = 1;
    public float PreColorChangePause { get; set; } = 0.4f;
    public float PostColorChangePause { get; set; } = 0.4f;

    RectTransform TextRect => TextGroup.Object.GetOrAdd<RectTransform>();

    /// <summary>
    /// With the default durations this takes 4.91 s: 1.72 for the first text, 0.4 of pause, 0.67 of
    /// flicker, 0.4 of pause and 1.72 for the second text.
    /// </summary>
    public void PlayFullSequence(PlayQualificationTvAnimation data, Action? onComplete = null)
    {
        var sequence = InitSequence();
        // Runs at once, so the first text is set and hidden before it fades in. The second
        // Announce waits in a callback, or it would overwrite the first while the sequence is
        // being built.
        Announce(START_STATE, RemindAlias, data.RemainPlayers);
        TextIn(sequence).Append(StartTextStayDuration);
        TextOut(sequence).Append(PreColorChangePause);
        Flicker(sequence, QUALIFIED_STATE, 0.01f, [0.03f, 0.08f, 0.02f, 0.1f])
            .Append(() => Announce(QUALIFIED_STATE, QualifiedAlias, data.QualifiedPlayers))
            .Append(PostColorChangePause);
        TextIn(sequence).Append(QualifiedTextStayDuration);
        TextOut(sequence).OnComplete(() => onComplete?.Invoke());
    }

    public void TextAppearance()
    {
        HideText();
        TextIn(InitSequence());
    }

    public void TextDisappearance()
    {
        TextGroup.Alpha = 1;
        TextOut(InitSequence());
    }

    public void BgChangeColorFlicker(string newState) =>
        Flicker(InitSequence(), newState, 0.05f, [0.1f, 0.3f, 0.2f, 0]);

    void Announce(string state, string alias, float players)
    {
        HideText();
        Switcher.SwitchState(state);
        News.SetAlias(alias, players.ToString(CultureInfo.InvariantCulture));
    }

    void HideText()
    {
        TextGroup.Alpha = 0;
        // TextIn brings the scale from here to 1 and TextOut on to 2, so the text keeps growing
        // from entry to exit.
        TextRect.Scale = new Vector3(SmallText);
    }

    Sequence TextIn(Sequence sequence) =>
        sequence
            .Append(TextGroup.FadeTo(1, TextAppearanceDuration))
            .Join(TextRect.ScaleTo(1, TextAppearanceDuration).Eased(TextAppearanceScaleCurve));

    Sequence TextOut(Sequence sequence) =>
        sequence
            .Append(TextGroup.FadeTo(0, TextDisappearanceDuration))
            .Join(TextRect.ScaleTo(LargeText, TextDisappearanceDuration).Eased(TextDisappearanceScaleCurve));

    /// <summary>
    /// Changes the colours to those of <paramref name="state"/>: first in quick jumps there and back, with a pause
    /// after each, then slowly and for good.
    /// </summary>
    Sequence Flicker(Sequence sequence, string state, float jumpSeconds, float[] pauses)
    {
        // Even steps jump to the new colours, odd ones back to the old. The old colours are read
        // while the sequence is being built, before a jump has changed them. Four pauses give new,
        // old, new, old, and the last Paint then settles on the new ones.
        foreach (var (index, pause) in pauses.Index())
            Paint(index % 2 == 0 ? Target : graphic => graphic.Color, jumpSeconds).Append(pause);
        return Paint(Target, SettleSeconds);

        Color Target(Graphic graphic) => ColorStatesComponent.GetColor(state, graphic);

        Sequence Paint(Func<Graphic, Color> colorOf, float seconds) =>
            sequence
                .Append(Glass.ColorTo(colorOf(Glass), seconds))
                .Join(Scanlines.ColorTo(colorOf(Scanlines), seconds));
    }
}

/// <summary>
/// Shows the television when the scene of a round publishes news, and hides it when they have been played.
/// </summary>
public sealed class TvEliminationAnimatorEventListener : SceneBehaviour
{
    public TvEliminationAnimator Television { get; set; } = null!;

    /// <summary>
    /// EndWith ties the subscription to this component, so that it doesn't outlive it.
    /// </summary>
    protected override void OnStart() =>
        MessageBroker.Default.Receive<PlayQualificationTvAnimation>().Subscribe(Play).EndWith(this);

    void Play(PlayQualificationTvAnimation news)
    {
        Television.Object.Active = true;
        Television.PlayFullSequence(news, () => Television.Object.Active = false);
    }
}
