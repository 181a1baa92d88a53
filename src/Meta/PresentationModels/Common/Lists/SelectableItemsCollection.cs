namespace Pexa.Meta.PresentationModels;

public interface ISelectableModel
{
    void Select();
    void Deselect();

    /// <summary>Emits when the item asks its collection to be selected.</summary>
    IObservable<Unit> OnSelect { get; }
}

/// <summary>Keeps at most one item selected: when another item asks to be
/// selected, the previous one is deselected.</summary>
public sealed class SelectableItemsCollection() : IDisposable
{
    readonly ReactiveProperty<ISelectableModel?> _selectedModel = new();
    readonly CompositeDisposable _subscriptions = [];

    public SelectableItemsCollection(IEnumerable<ISelectableModel> items, ISelectableModel? initialSelect = null)
        : this() => AddItems(items, initialSelect);

    public IReadOnlyReactiveProperty<ISelectableModel?> SelectedModel => _selectedModel;

    public void AddItems(IEnumerable<ISelectableModel> items, ISelectableModel? initialSelect = null)
    {
        foreach (var item in items)
            _subscriptions.Add(item.OnSelect.Subscribe(_ => Select(item)));
        if (initialSelect == null)
            return;
        Select(initialSelect);
        initialSelect.Select();
    }

    public void Select(ISelectableModel? model)
    {
        if (model == _selectedModel.Value)
            return;
        _selectedModel.Value?.Deselect();
        _selectedModel.Value = model;
    }

    public void Dispose()
    {
        _selectedModel.Dispose();
        _subscriptions.Dispose();
    }
}
