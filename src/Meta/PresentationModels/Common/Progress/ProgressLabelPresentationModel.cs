/*
 * Keeps a counter, its maximum and its last change, and publishes them as text such as "6 / 10".
 * Both UpdateValues overloads go through TryStore, which writes all fields before the event is
 * raised, so subscribers read a consistent set.
 */
using Engine.Entities;

namespace Pexa.Meta.PresentationModels;

/// <summary>A number that counts towards a maximum.</summary>
public interface IProgressLabelPresentationModel
{
    IObservable<FixedString32> Label { get; }
    IObservable<Unit> OnUpdate { get; }
    int CurrentValue { get; }

    /// <summary>The last change of the value, which the view animates.</summary>
    int Difference { get; }
}

public class ProgressLabelPresentationModel(int currentValue, int maxValue) : IProgressLabelPresentationModel
{
    readonly ReactiveEvent<Unit> _onUpdate = new();

    public int CurrentValue { get; private set; } = currentValue;
    public int Difference { get; private set; }
    public IObservable<Unit> OnUpdate => _onUpdate;
    public IObservable<FixedString32> Label => _onUpdate.NowAndOnEach(FillLabelProgress);

    protected int MaxValue { get; private set; } = maxValue;

    /// <summary>Stores new values. Subscribers are notified only if the difference isn't 0.</summary>
    public virtual void UpdateValues(int current, int difference, int max)
    {
        if (TryStore(current, difference, max) && difference != 0)
            _onUpdate.Raise();
    }

    /// <summary>
    /// Always stores a difference of 0, yet notifies if the value or the maximum changed, unlike
    /// the overload that takes a difference.
    /// </summary>
    public virtual void UpdateValues(int current, int max)
    {
        if (TryStore(current, 0, max))
            _onUpdate.Raise();
    }

    protected virtual FixedString32 FillLabelProgress() => ProgressText.Of(CurrentValue, MaxValue);

    /// <summary>
    /// Returns false when value and maximum are both unchanged; the earlier Difference then stays,
    /// even if another was passed.
    /// </summary>
    bool TryStore(int current, int difference, int max)
    {
        if (current == CurrentValue && max == MaxValue)
            return false;
        CurrentValue = current;
        Difference = difference;
        MaxValue = max;
        return true;
    }
}
