/*
 * Runs an integer tween whose steps go through Show, which stores CurrentValue and writes the
 * label. Count starts it, blocks the text and unblocks it at the end unless told otherwise.
 * ContinueCurrentCount uses CurrentValue and CurrentFinalValue to start a new count where the
 * running one stands. Stopping or disabling also lifts the block, so that other users of the label
 * aren't kept waiting.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Counts a number on a label, which swells meanwhile.</summary>
public class TextCounterAnimator : TweenAnimator
{
    const string JustTheNumber = "{0}";

    public Label Label { get; set; } = null!;
    public float Duration { get; set; } = 1.2f;
    public float UpscaleValue { get; set; } = 1.2f;
    public float UpscaleDuration { get; set; } = 0.4f;
    public float StartDelay { get; set; }
    public string Format { get; set; } = JustTheNumber;
    public int CurrentValue { get; private set; }
    public int CurrentFinalValue { get; private set; }

    /// <summary>Whether a count is using the label. Others should leave the label alone meanwhile.</summary>
    public bool CounterTextBlocked { get; private set; }

    /// <summary>
    /// Can be called ahead of Count to reserve the label; Count calls it as well.
    /// </summary>
    public void PrepareToCount() => CounterTextBlocked = true;

    public void UnblockText() => CounterTextBlocked = false;

    public void SetFormat(string format) => Format = format;

    public void SetUpscaleValue(float value) => UpscaleValue = value;

    public void Count(
        int startValue,
        int finalValue,
        Action? complete = null,
        Action<int>? onValueChanged = null,
        Ease? ease = null,
        Func<int, string>? textFormatter = null
    ) => Count(startValue, finalValue, Duration, complete, onValueChanged, true, ease, textFormatter);

    public void Count(
        int startValue,
        int finalValue,
        float duration,
        Action? complete = null,
        Action<int>? onValueChanged = null,
        bool unblockTextOnComplete = true,
        Ease? ease = null,
        Func<int, string>? textFormatter = null
    )
    {
        CurrentFinalValue = finalValue;
        if (startValue == finalValue)
        {
            // Stops a running count, which would overwrite the text.
            base.Stop();
            // A count that was cut short may leave the label swollen. The base Stop is used above
            // because the override would unblock the text even if unblockTextOnComplete is false.
            Label.Rect.Scale = Vector3.One;
            Show(finalValue, textFormatter);
            Finish();
            return;
        }
        // The swelling runs beside the count, and the shrinking waits for both. With the defaults
        // the number is reached at 1.2 s, but complete is called at 1.6 s.
        InitSequence()
            .Append(StartDelay)
            .Append(Tween.To(() => startValue, Step, finalValue, duration).Eased(ease ?? Ease.OutQuad))
            .Join(Label.Rect.ScaleTo(UpscaleValue, UpscaleDuration))
            .Append(Label.Rect.ScaleTo(1, UpscaleDuration))
            .OnComplete(Finish);
        // Makes Step ignore the start value, so the label keeps its old text and onValueChanged
        // stays silent until the number moves.
        CurrentValue = startValue;
        PrepareToCount();

        void Step(int value)
        {
            // The tween can give the same whole number on several frames; listeners hear of it
            // once, before CurrentValue and the label change.
            if (value == CurrentValue)
                return;
            onValueChanged?.Invoke(value);
            Show(value, textFormatter);
        }

        void Finish()
        {
            if (unblockTextOnComplete)
                UnblockText();
            complete?.Invoke();
        }
    }

    /// <summary>
    /// Lets a running count go on from its current value, to a goal that is higher by <paramref name="addValue"/>.
    /// </summary>
    public virtual void ContinueCurrentCount(int startValue, int addValue, float duration, Action? complete = null)
    {
        // A count from 10 to 50 that stands at 30 goes on to 70 if 20 is added. Its onValueChanged
        // and textFormatter aren't passed on.
        var from = IsPlaying ? CurrentValue : startValue;
        var goal = (IsPlaying ? CurrentFinalValue : startValue) + addValue;
        Count(from, goal, duration, complete);
    }

    public override void Stop(bool complete = false)
    {
        base.Stop(complete);
        UnblockText();
    }

    protected override void OnDisabled() => UnblockText();

    void Show(int value, Func<int, string>? textFormatter)
    {
        // A formatter takes precedence over Format.
        CurrentValue = value;
        if (textFormatter != null)
            Label.Text = textFormatter(value);
        else if (Format == JustTheNumber)
            Label.Set(value);
        else
            Label.Text = string.Format(CultureInfo.InvariantCulture, Format, value);
    }
}
