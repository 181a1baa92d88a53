namespace Pexa.Meta.Presenters.Animations;

/// <summary>Colours the clock of a match, and lets it pulse when time runs out.</summary>
public sealed class GameTimeAnimator : TweenAnimator
{
    public Label Time { get; set; } = null!;
    public float ColorSwitchDuration { get; set; } = 0.3f;
    public Color DefaultColor { get; set; } = Color.White;
    public Color RedColor { get; set; } = Color.White;
    public Hash128 TickSound { get; set; }

    public void SwitchLabelColorToDefault() => InitSequence().Append(Time.ColorTo(DefaultColor, ColorSwitchDuration));

    public void SwitchLabelColorToRed() => InitSequence().Append(Time.ColorTo(RedColor, ColorSwitchDuration));

    public void SetDefault()
    {
        Stop();
        Time.Color = DefaultColor;
    }

    public void Tick()
    {
        PlaySound(TickSound);
        Time.Rect.Scale = new Vector3(1.25f);
        GetNewSequence().Append(Time.Rect.ScaleTo(1, 0.35f).Eased(Ease.OutBack));
    }
}
