namespace Pexa.Meta.PresentationModels;

/// <summary>A row of the settings. It holds one integer, which the section observes and stores.</summary>
public abstract class RegulatoryElementPresentationModel(int value, ILabelModel? nameLabel)
    : IPoolablePresentationModel,
        IDisposable
{
    readonly ReactiveProperty<int> _value = new(value);

    public abstract PoolableComponentType Type { get; }
    public ILabelModel? NameLabel => nameLabel;
    public IReadOnlyReactiveProperty<int> ReactiveValue => _value;

    /// <summary>The values after each change, without the value at the moment of subscription.</summary>
    public IObservable<int> Changes => _value.Skip(1);

    public SelectionPresentationModel HighlightModel { get; } = new();

    public void SetValue(int value, bool forceNotify = false)
    {
        if (forceNotify)
            _value.SetAndTell(value);
        else
            _value.Value = value;
    }

    public virtual void IncreaseValue() => _value.Value++;

    public virtual void ReduceValue() => _value.Value--;

    public virtual void Dispose()
    {
        _value.Dispose();
        HighlightModel.Dispose();
    }
}
