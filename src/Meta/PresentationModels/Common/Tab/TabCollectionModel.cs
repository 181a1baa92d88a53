namespace Pexa.Meta.PresentationModels;

public interface ITabCollectionModel
{
    IObservable<CommonCollectionModel> Models { get; }
    IObservable<int> ObserveSelectedTab { get; }

    /// <summary>Selects a tab without a click. An index outside the bar is ignored.</summary>
    void SelectVirtual(int index);
    void TryMoveLeft();
    void TryMoveRight();
}

/// <summary>A bar of tabs, which are disposed with it. No tab is shown as selected
/// until the screen selects the first.</summary>
public sealed class TabCollectionModel : ITabCollectionModel, IDisposable
{
    readonly ReactiveProperty<int> _selected = new();
    readonly ReactiveProperty<CommonCollectionModel> _models;
    readonly CompositeDisposable _disposable;
    readonly IReadOnlyList<TabElementControlModel> _data;

    public TabCollectionModel(IReadOnlyList<TabElementControlModel> data)
    {
        var list = new SelectableCollectionModel(data);
        _data = data;
        _models = new(list);
        _disposable = [.. data, list, _models, _selected];
        foreach (var (index, tab) in data.Index())
            _disposable.Add(tab.OnClickSelect.Subscribe(_ => _selected.Value = index));
    }

    public IObservable<CommonCollectionModel> Models => _models;
    public IObservable<int> ObserveSelectedTab => _selected;

    public void SelectVirtual(int index)
    {
        if (index < 0 || index >= _data.Count)
            return;
        _data[index].Select();
        _selected.Value = index;
    }

    public void TryMoveLeft() => SelectVirtual(_selected.Value - 1);

    public void TryMoveRight() => SelectVirtual(_selected.Value + 1);

    public void Dispose() => _disposable.Dispose();
}
