namespace Pexa.Meta.Presenters.Animations;

/// <summary>The base of what moves in menus. It has one sequence at a time; starting another cuts that off where it
/// stands.</summary>
public abstract class TweenAnimator : SceneBehaviour
{
    IMetaAudioPlayer? _metaAudioPlayer;

    public float PermanentTimeScale { get; private set; } = 1;
    public bool IsPlaying => Current is { IsPlaying: true };
    protected Sequence? Current { get; set; }

    /// <summary>That of its own object.</summary>
    protected RectTransform Rect => Object.GetOrAdd<RectTransform>();

    [Inject]
    public void SetAudioPlayer(IMetaAudioPlayer player) => _metaAudioPlayer = player;

    public virtual void Stop(bool complete = false)
    {
        // What is called on completion may start the next one.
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

    /// <summary>Stops the current sequence and hands out its empty successor, which plays from the next frame
    /// on.</summary>
    protected virtual Sequence InitSequence(bool complete = false)
    {
        Stop(complete);
        Current = GetNewSequence();
        Current.Id = Object.Name;
        return Current;
    }

    /// <summary>One that runs beside the current one; it ends with the object at the latest.</summary>
    protected Sequence GetNewSequence() => new() { TimeScale = PermanentTimeScale, Owner = Object };

    protected void PlaySound(Hash128 sound)
    {
        if (!sound.IsEmpty)
            _metaAudioPlayer?.PlayOneShotSound(sound);
    }

    protected override void OnDestroyed() => Stop();
}
