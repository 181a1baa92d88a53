namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Selects one row of a section, with keys or with the pointer. Keys skip headers, and continue at the other end of the
/// list.
/// </summary>
public sealed class RegulatoryElementsNavigator : IDisposable
{
    public const int None = -1;

    readonly List<RegulatoryElementPresentationModel?> _rows = [];
    readonly ReactiveProperty<int> _selected = new(None);
    readonly CompositeDisposable _disposables = [];

    /// <summary>
    /// The index of the selected row in the section's list, in which headers count too; <see cref="None"/> if none is
    /// selected.
    /// </summary>
    public IReadOnlyReactiveProperty<int> SelectedElementIndex => _selected;

    public void AddElementsRange(IEnumerable<IPoolablePresentationModel> items)
    {
        foreach (var item in items)
        {
            var row = item as RegulatoryElementPresentationModel;
            if (row != null)
                ObserveSelection(row.HighlightModel, _rows.Count);
            _rows.Add(row);
        }
    }

    public void ClearRegulatoryElements()
    {
        _selected.Value = None;
        _rows.Clear();
        _disposables.Clear();
    }

    public void SelectFirst() => _selected.Value = _rows.FindIndex(row => row != null);

    public void SelectNext() => Move(1);

    public void SelectPrev() => Move(-1);

    public void Dispose()
    {
        _disposables.Dispose();
        _selected.Dispose();
    }

    void ObserveSelection(SelectionPresentationModel highlight, int index)
    {
        _disposables.Add(highlight.OnSelect.Subscribe(_ => _selected.Value = index));
        _disposables.Add(highlight.OnHover.Where(isOver => isOver).Subscribe(_ => highlight.OnClick()));
        _disposables.Add(_selected.Select(selected => selected == index).DistinctUntilChanged().Subscribe(Show));

        void Show(bool isSelected)
        {
            if (isSelected)
                highlight.Select();
            else
                highlight.Deselect();
        }
    }

    void Move(int step)
    {
        var index = _selected.Value;
        if (index == None)
        {
            SelectFirst();
            return;
        }
        do index = (index + step + _rows.Count) % _rows.Count;
        while (_rows[index] == null);
        _selected.Value = index;
    }
}
