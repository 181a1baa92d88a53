/*
 * Fades the clock label between two colours and plays its ticks. Both switches use InitSequence,
 * and SetDefault stops the sequence before it sets the colour, or a running fade would overwrite
 * it.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Colours the clock of a match.</summary>
public sealed class GameTimeAnimator : TweenAnimator
{
    public Label Time { get; set; } = null!;
    public float ColorSwitchDuration { get; set; } = 0.3f;
    public Color DefaultColor { get; set; } = Color.White;
    /// <summary>
    /// White like DefaultColor until set, so the switch shows nothing before that.
    /// </summary>
    public Color RedColor { get; set; } = Color.White;
    public Hash128 TickSound { get; set; }

    /// <summary>The sound of the last two seconds.</summary>
    public Hash128 LastTickSound { get; set; }

    public void SwitchLabelColorToDefault() => InitSequence().Append(Time.ColorTo(DefaultColor, ColorSwitchDuration));

    public void SwitchLabelColorToRed() => InitSequence().Append(Time.ColorTo(RedColor, ColorSwitchDuration));

    /// <summary>
    /// At 3 the normal tick plays; 2, 1 and 0 get the last one.
    /// </summary>
    public void Tick(int secondsLeft) => PlaySound(secondsLeft > 2 ? TickSound : LastTickSound);

    public void SetDefault()
    {
        Stop();
        Time.Color = DefaultColor;
    }
}
