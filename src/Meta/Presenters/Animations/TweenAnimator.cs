namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Base of the animators in menus. Each has one current sequence at a time; starting another one stops it where it
/// is.
/// </summary>
public abstract class TweenAnimator : SceneBehaviour
{
    IMetaAudioPlayer? _metaAudioPlayer;

    public float PermanentTimeScale { get; private set; } = 1;
    public bool IsPlaying => Current is { IsPlaying: true };
    protected Sequence? Current { get; set; }

    /// <summary>Transform of the animator's own object.</summary>
    protected RectTransform Rect => Object.GetOrAdd<RectTransform>();

    [Inject]
    public void SetAudioPlayer(IMetaAudioPlayer player) => _metaAudioPlayer = player;

    public virtual void Stop(bool complete = false)
    {
        // Cleared first, since an action that is called on completion may start the next sequence.
        var ending = Current;
        Current = null;
        ending?.Kill(complete);
    }

    public virtual void SetTimescaleForCurrent(float timeScale) => Current?.TimeScale = timeScale;

    public virtual void SetTimeScalePermanent(float timeScale)
    {
        PermanentTimeScale = timeScale;
        SetTimescaleForCurrent(timeScale);
    }

    /// <summary>Stops the current sequence and returns a new, empty one, which plays from the next frame on.</summary>
    protected virtual Sequence InitSequence(bool complete = false)
    {
        Stop(complete);
        Current = GetNewSequence();
        Current.Id = Object.Name;
        return Current;
    }

    /// <summary>Creates a sequence that runs beside the current one. It ends with this object at the latest.</summary>
    protected Sequence GetNewSequence() => new() { TimeScale = PermanentTimeScale, Owner = Object };

    protected void PlaySound(Hash128 sound)
    {
        if (!sound.IsEmpty)
            _metaAudioPlayer?.PlayOneShotSound(sound);
    }

    protected override void OnDestroyed() => Stop();
}
