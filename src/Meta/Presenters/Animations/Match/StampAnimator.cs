namespace Pexa.Meta.Presenters.Animations;

/// <summary>Slams a word or a number onto the screen.</summary>
public sealed class StampAnimator : TweenAnimator
{
    public CanvasGroup Group { get; set; } = null!;
    public float StartScale { get; set; } = 2.4f;
    public float StartTilt { get; set; } = -14;
    public float Tilt { get; set; }

    /// <summary>Seconds until the stamp comes down.</summary>
    public float Delay { get; set; }

    /// <summary>Seconds until the stamp fades; 0 keeps it.</summary>
    public float Stays { get; set; }
    public bool PlayOnEnable { get; set; }
    public Hash128 Sound { get; set; }

    public void Play()
    {
        PlaySound(Sound);
        Group.Alpha = 0;
        Rect.Scale = new Vector3(StartScale);
        Rect.Tilt(StartTilt);
        var stamp = InitSequence()
            .Append(Delay)
            .Append(Rect.ScaleTo(1, 0.3f).Eased(Ease.OutBack))
            .Join(Rect.TiltTo(Tilt, 0.3f).Eased(Ease.OutBack))
            .Join(Group.FadeTo(1, 0.1f));
        if (Stays > 0)
            stamp.Append(Stays).Append(Group.FadeTo(0, 0.15f)).Join(Rect.ScaleTo(0.7f, 0.15f));
    }

    /// <summary>Takes the stamp away at once.</summary>
    public void Clear()
    {
        Stop();
        Group.Alpha = 0;
    }

    protected override void OnEnabled()
    {
        if (PlayOnEnable)
            Play();
    }
}
