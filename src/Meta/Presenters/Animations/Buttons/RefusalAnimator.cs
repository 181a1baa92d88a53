namespace Pexa.Meta.Presenters.Animations;

/// <summary>Shakes a button from side to side, to say that it can't be pressed now.</summary>
public sealed class RefusalAnimator : TweenAnimator
{
    const int Shakes = 5;
    const float Angle = 4,
        ShakeSeconds = 0.05f;

    public void Play()
    {
        var shaking = InitSequence(complete: true).Unscaled();
        var upright = Rect.Rotation.Z;
        for (var i = 0; i < Shakes; i++)
            shaking.Append(Rect.TiltTo(upright + (i % 2 == 0 ? Angle : -Angle) * (Shakes - i) / Shakes, ShakeSeconds));
        shaking.Append(Rect.TiltTo(upright, ShakeSeconds));
    }
}
