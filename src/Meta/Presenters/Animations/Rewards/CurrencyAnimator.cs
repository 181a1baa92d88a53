/*
 * Runs the icon's scaling and the count on one sequence, which Begin creates after resetting the
 * icon. Add enlarges the icon and Subtract shrinks it; both return it to 1. The sequence is
 * unscaled, so it doesn't follow the game's time scale.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Animates a change of a currency's counter: the icon grows or shrinks, and the amount counts.</summary>
public sealed class CurrencyAnimator : TweenAnimator
{
    public RectTransform Icon { get; set; } = null!;
    public TextCounterAnimator? Counter { get; set; }
    public float ScaleTime { get; set; } = 0.2f;
    public float Scale { get; set; } = 0.2f;

    /// <summary>
    /// By default the icon reaches 1.2 after 0.2 s, just when the count starts, and shrinks again
    /// from 1 s on.
    /// </summary>
    public void Add(int startValue, int finalValue, Func<int, string>? textFormatter = null) =>
        Begin(ScaleTime, startValue, finalValue, textFormatter)
            .Insert(0, Icon.ScaleTo(1 + Scale, ScaleTime).Eased(Ease.InCubic))
            .Append(0.8f)
            .Append(Icon.ScaleTo(1, ScaleTime).Eased(Ease.OutCubic));

    public void Subtract(int startValue, int finalValue, Func<int, string>? textFormatter = null) =>
        Begin(0.3f, startValue, finalValue, textFormatter)
            .Insert(0, Icon.ScaleTo(0.8f, 0.5f))
            .Append(Icon.ScaleTo(1, 0.5f));

    protected override void OnDisabled()
    {
        Stop(true);
        // Comes after the sequence, whose completion may still start the count.
        Counter?.Stop(true);
    }

    Sequence Begin(float countAt, int startValue, int finalValue, Func<int, string>? textFormatter)
    {
        Icon.Scale = Vector3.One;
        return InitSequence()
            .Insert(countAt, () => Counter?.Count(startValue, finalValue, textFormatter: textFormatter))
            .Unscaled();
    }
}
