/*
 * Plays the upgrade as one sequence held in _sequence: flash, picture, dust, shake, shift of the
 * image and fade of the content. PlaySequence rewinds first, so it can be called again at any
 * point of a run. Steps are appended one after the other, except the switches of the pairs, which
 * are inserted relative to the start of the shake. Enabling the object can start it after a delay,
 * and disabling it kills the sequence and rewinds.
 */
using Engine.Maths;

namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Shows an upgrade of the dojo: a white flash, then dust and shaking while new objects replace old ones. In the end
/// the picture moves aside for the news.
/// </summary>
public sealed class StoryDojoUpgradeAnimator : SceneBehaviour
{
    public sealed class SwitchPair : IOwnedData
    {
        public SceneObject? Prev { get; set; }
        public SceneObject? NextObj { get; set; }

        /// <summary>Seconds from the start of the shaking until the objects are switched.</summary>
        public float Delay { get; set; }
    }

    /// <summary>
    /// Resting places, read once in OnAwake. ImageRT and RootRT must be set by then, otherwise
    /// Rewind puts them at zero.
    /// </summary>
    Vector2 _imageStartPos,
        _rootStartPos;
    Sequence? _sequence;

    public CanvasGroup? Fade { get; set; }
    public CanvasGroup? Content { get; set; }
    public CanvasGroup Root { get; set; } = null!;
    public RectTransform? RootRT { get; set; }
    public RectTransform? ImageRT { get; set; }
    public SpriteSequenceGroupAnimator? DustSet { get; set; }
    public float FadeInTime { get; set; } = 0.35f;
    public float HoldFadeTime { get; set; } = 0.25f;
    public float FadeOutTime { get; set; } = 0.45f;
    public float RootPrelightTime { get; set; } = 0.1f;
    public float ShakeDuration { get; set; } = 0.8f;
    public float ShakeAmplitude { get; set; } = 6.4f;
    public float ShakeFrequency { get; set; } = 24;
    public float ImageShiftX { get; set; } = -156;
    public float ImageShiftTime { get; set; } = 0.45f;
    public float ImageShiftDelay { get; set; }
    public float ContentDelay { get; set; }
    public float ContentFadeTime { get; set; } = 0.4f;
    public BlobAnimationCurve FadeCurve { get; set; } = Motion.Smooth;
    public BlobAnimationCurve MoveCurve { get; set; } = Motion.Smooth;
    public bool PlayOnEnable { get; set; } = true;
    public float PlayOnEnableDelay { get; set; }
    public SwitchPair[] Switches { get; set; } = [];
    public bool DisablePrevOnSwitch { get; set; } = true;
    public bool EnableNewOnSwitch { get; set; } = true;
    public bool ForceInitialStateOnPlay { get; set; } = true;
    public bool InitialPrevActive { get; set; } = true;
    public bool InitialNewActive { get; set; }

    public void PlaySequence()
    {
        Rewind();
        if (ForceInitialStateOnPlay)
            ResetSwitchPairsInitialState();
        _sequence = new Sequence();
        AppendFade(Fade, 1, FadeInTime).Append(HoldFadeTime);
        // The picture comes up while the flash is at full alpha, which hides its appearance.
        AppendFade(Root, 1, RootPrelightTime);
        AppendFade(Fade, 0, FadeOutTime).Append(() => DustSet?.PlayAll());

        // Must be read before the shake is appended. With the defaults and both groups set it is
        // 0.35 + 0.25 + 0.1 + 0.45 = 1.15 s, so a pair with a Delay of 0.3 switches at 1.45 s.
        var shakeAt = _sequence.Duration;
        // Runs linearly from 0 to ShakeDuration, so Shake receives the elapsed seconds.
        _sequence
            .Append(Tween.To(() => 0f, Shake, ShakeDuration, ShakeDuration).Eased(Ease.Linear))
            .Append(ImageShiftDelay);
        if (ImageRT != null)
            _sequence.Append(ImageRT.MoveXTo(_imageStartPos.X + ImageShiftX, ImageShiftTime).Eased(MoveCurve));
        _sequence.Append(ContentDelay);
        // The fade changes only alpha, so the content takes input from here on and not while it
        // appears.
        AppendFade(Content, 1, ContentFadeTime).Append(() => SetVisible(Content, true));
        foreach (var pair in Switches)
            _sequence.Insert(shakeAt + pair.Delay, () => Switch(pair));
    }

    public void ResetSwitchPairsInitialState()
    {
        foreach (var pair in Switches)
        {
            pair.Prev?.Active = InitialPrevActive;
            pair.NextObj?.Active = InitialNewActive;
        }
    }

    protected override void OnAwake()
    {
        _imageStartPos = ImageRT?.AnchoredPosition ?? default;
        _rootStartPos = RootRT?.AnchoredPosition ?? default;
        Rewind();
    }

    protected override void OnEnabled()
    {
        // The wait is kept in _sequence too, so that Rewind cancels it if the object is disabled
        // before the start.
        if (PlayOnEnable)
            _sequence = new Sequence().Append(PlayOnEnableDelay).OnComplete(PlaySequence);
    }

    protected override void OnDisabled() => Rewind();

    static void SetVisible(CanvasGroup? group, bool isVisible)
    {
        if (group == null)
            return;
        group.Alpha = isVisible ? 1 : 0;
        group.Interactable = group.BlocksPointer = isVisible;
    }

    /// <summary>
    /// Leaves the switch pairs as they are; ResetSwitchPairsInitialState is there for them.
    /// </summary>
    void Rewind()
    {
        _sequence?.Kill();
        ImageRT?.AnchoredPosition = _imageStartPos;
        RootRT?.AnchoredPosition = _rootStartPos;
        SetVisible(Fade, false);
        SetVisible(Content, false);
        Root.Alpha = 0;
    }

    /// <summary>
    /// A missing group adds no step and no time, so what follows moves up. _sequence must be set
    /// before the call.
    /// </summary>
    Sequence AppendFade(CanvasGroup? group, float alpha, float duration) =>
        group == null ? _sequence! : _sequence!.Append(group.FadeTo(alpha, duration).Eased(FadeCurve));

    void Shake(float elapsed)
    {
        var phase = elapsed * ShakeFrequency;
        // Stretches noise from 0..1 to -1..1. The swapped arguments give each axis a motion of its
        // own.
        var noise = new Vector2(Noise.Smooth(phase, 0.37f), Noise.Smooth(0.13f, phase)) * 2 - Vector2.One;
        // The last value equals ShakeDuration and gives zero, so the root ends exactly at its
        // resting place.
        var reach = elapsed < ShakeDuration ? ShakeAmplitude : 0;
        RootRT?.AnchoredPosition = _rootStartPos + noise * new Vector2(1, 0.6f) * reach;
    }

    void Switch(SwitchPair pair)
    {
        if (DisablePrevOnSwitch)
            pair.Prev?.Active = false;
        if (EnableNewOnSwitch)
            pair.NextObj?.Active = true;
    }
}
