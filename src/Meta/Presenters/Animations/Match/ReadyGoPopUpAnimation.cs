/*
 * Plays two pop-up words with the same motion, built in Call: a word grows and fades in over 0.7
 * s, then shrinks a little and fades out over 0.2 s. Stop, which also runs on enabling, sets both
 * words to scale and alpha 0.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Shows the two calls before a round, "ready" and "go".</summary>
public sealed class ReadyGoPopUpAnimation : TweenAnimator
{
    public RectTransform LblReady { get; set; } = null!;
    public RectTransform LblGo { get; set; } = null!;
    public CanvasGroup AlphaLblReady { get; set; } = null!;
    public CanvasGroup AlphaLblGo { get; set; } = null!;
    public Hash128 SoundReady { get; set; }
    public Hash128 SoundPrepare { get; set; }
    public Hash128 SoundGo { get; set; }

    public void PlayReady()
    {
        PlaySound(SoundReady);
        PlaySound(SoundPrepare);
        Call(LblReady, AlphaLblReady);
    }

    public void PlayGo()
    {
        PlaySound(SoundGo);
        Call(LblGo, AlphaLblGo);
    }

    /// <summary>Stops the animation and hides both words.</summary>
    public override void Stop(bool complete = false)
    {
        base.Stop(complete);
        LblReady.Scale = LblGo.Scale = Vector3.Zero;
        AlphaLblReady.Alpha = AlphaLblGo.Alpha = 0;
    }

    protected override void OnEnabled() => Stop();

    /// <summary>
    /// Sets no starting pose: the tweens run from the scale and alpha that the word has, which Stop
    /// has put at 0.
    /// </summary>
    void Call(RectTransform word, CanvasGroup group) =>
        InitSequence()
            .Append(word.ScaleTo(1, 0.7f))
            .Join(group.FadeTo(1, 0.7f))
            .Append(word.ScaleTo(0.9f, 0.2f))
            .Join(group.FadeTo(0, 0.2f));
}
