/*
 * Holds the numbers behind a progress bar and tells views when to read them again.
 * ProgressBarPresentationModel stores new values first and then raises an event, which
 * CurrentProgress turns into a stream that reads the stored value. The animated variant adds a
 * start value and a signal that the filling has ended. The labelled wrapper maps the same stream
 * to text through ProgressText. Values are stored as given, without being clamped to the range.
 */
using Engine.Entities;

namespace Pexa.Meta.PresentationModels;

public interface IProgressBarPresentationModel
{
    /// <summary>Emits the current value on subscription, and after every <see cref="SetProgress"/>.</summary>
    IObservable<float> CurrentProgress();
    float MinValue { get; }
    float MaxValue { get; }

    /// <summary>Name of the view's visual state.</summary>
    string? State { get; }
    void SetProgress(float progress);
    float LabelValue { get; }
}

/// <param name="labelValue">Below 0 the label shows the current value.</param>
public class ProgressBarPresentationModel(
    float currentValue,
    float maxValue,
    float minValue = 0,
    string? state = null,
    float labelValue = -1
) : IProgressBarPresentationModel
{
    readonly ReactiveEvent<Unit> _onUpdate = new();

    public float MinValue { get; set; } = minValue;
    public float MaxValue { get; set; } = maxValue;
    public string? State { get; set; } = state;
    public float CurrentProgressValue { get; private set; } = currentValue;
    /// <summary>
    /// A label value of 0 counts as given: with a current value of 4, passing 0 yields 0, while -1
    /// yields 4. It lasts until ReInitialize, which SetProgress also runs, replaces it with the new
    /// current value.
    /// </summary>
    public float LabelValue { get; set; } = labelValue >= 0 ? labelValue : currentValue;

    /// <summary>
    /// The value is read at each emission, not captured, so whoever subscribes after a silent
    /// ReInitialize still starts with the latest value.
    /// </summary>
    public IObservable<float> CurrentProgress() => _onUpdate.NowAndOnEach(() => CurrentProgressValue);

    public void SetProgress(float progress)
    {
        ReInitialize(progress, MaxValue, MinValue);
        _onUpdate.Raise();
    }

    public void SetProgress(float progress, string? state)
    {
        // Stored before the event is raised, so that a subscriber who reads State in its callback
        // gets the one that belongs to the new progress.
        State = state;
        SetProgress(progress);
    }

    /// <summary>Replaces the values without notifying the subscribers.</summary>
    public void ReInitialize(float current, float max, float min)
    {
        CurrentProgressValue = current;
        LabelValue = current;
        MaxValue = max;
        MinValue = min;
    }
}

public interface IProgressBarWithAnimationPresentationModel : IProgressBarPresentationModel
{
    float StartAnimationValue { get; }

    /// <summary>The maximum that the label shows. 0 stands for the bar's maximum.</summary>
    float RealMaxValue { get; }
    IObservable<Unit> FinishedAnimation { get; }

    /// <summary>The view calls this when the bar has finished filling.</summary>
    void FinishAnimation();
}

public sealed class ProgressBarWithAnimationPresentationModel(
    float startAnimationValue,
    float currentValue,
    float maxValue,
    float realMaxValue = 0,
    float minValue = 0,
    string? state = null
) : ProgressBarPresentationModel(currentValue, maxValue, minValue, state), IProgressBarWithAnimationPresentationModel
{
    readonly ReactiveEvent<Unit> _finished = new();

    public float StartAnimationValue { get; set; } = startAnimationValue;
    public float RealMaxValue { get; set; } = realMaxValue;
    public IObservable<Unit> FinishedAnimation => _finished;

    public void FinishAnimation() => _finished.Raise();
}

public interface IProgressBarWithLabelPresentationModel
{
    IObservable<ILabelModel> Label { get; }
    IProgressBarPresentationModel ProgressBarModel { get; }
}

public sealed class ProgressBarWithLabelPresentationModel(IProgressBarPresentationModel progressBarModel)
    : IProgressBarWithLabelPresentationModel
{
    public IProgressBarPresentationModel ProgressBarModel => progressBarModel;

    /// <summary>
    /// The maximum is read again at each emission, but changing it alone emits nothing; the text
    /// picks it up at the next SetProgress.
    /// </summary>
    public IObservable<ILabelModel> Label =>
        progressBarModel
            .CurrentProgress()
            .Select(value => new LabelModel(
                new FixedString128(ProgressText.Of(value, progressBarModel.MaxValue)),
                false,
                null,
                null
            ));
}

/// <summary>
/// Formats with the invariant culture, so 2.5 is written with a point whatever the language of the
/// machine.
/// </summary>
static class ProgressText
{
    /// <summary>"4 / 10"; without a maximum, "4".</summary>
    public static string Of<T>(T value, T max)
        where T : INumber<T> =>
        FormattableString.Invariant(max > T.Zero ? $"{value} / {max}" : (FormattableString)$"{value}");
}
