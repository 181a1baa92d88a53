/*
 * Coordinates two navigators that receive the same elements: the grid one answers moves in a
 * direction, the linear one supplies the first element and the replacement when the selected one
 * stops being selectable. Adding an element registers it in both and subscribes to its updates.
 * Selection changes go through SelectElement, which calls the actions and then publishes the
 * value; only Clear bypasses it. The configure action must be set before elements are added, as it
 * runs while they are registered.
 */
using System.Reactive;
using System.Reactive.Disposables;
using Pexa.Utils.Reactive;

namespace Pexa.Utils.GridNavigator;

/// <summary>Keeps the selected element of a menu and moves the selection in a direction. If the selected element
/// becomes unselectable, a neighbour is selected.</summary>
/// <param name="elementUpdateObservable">Reports when an element may have become selectable or unselectable.</param>
public sealed class SelectableElementsNavigator<T> : IDisposable
    where T : class
{
    readonly GridNavigator<T> _gridNavigator;
    readonly LinearNavigator<T> _linearNavigator;
    readonly ObservableProperty<T?> _currentSelected = new();
    readonly CompositeDisposable _itemsDisposables = [];
    readonly Func<T, IObservable<Unit>>? _elementUpdateObservable;
    Action<T>? _onSelect,
        _onDeselect;
    Action<T, CompositeDisposable>? _onConfigureElement;

    public SelectableElementsNavigator(
        GridNavigator<T> gridNavigator,
        LinearNavigator<T> linearNavigator,
        Func<T, bool>? emptyPredicate = null,
        Func<T, IObservable<Unit>>? elementUpdateObservable = null
    )
    {
        _gridNavigator = gridNavigator;
        _linearNavigator = linearNavigator;
        _elementUpdateObservable = elementUpdateObservable;
        // The linear navigator takes over this predicate even if it is null, and then treats every
        // element as selectable.
        gridNavigator.SetEmptyPredicate(emptyPredicate);
        linearNavigator.SetEmptyPredicate(emptyPredicate);
    }

    public IReadOnlyObservableProperty<T?> CurrentSelected => _currentSelected;
    public IReadOnlyList<T> Items => _linearNavigator.Items;

    public void SetOnSelected(Action<T>? action) => _onSelect = action;

    public void SetOnDeselected(Action<T>? action) => _onDeselect = action;

    /// <summary>Sets an action that is called once for each added element. What it adds to the disposables is disposed
    /// when the elements are cleared.</summary>
    public void SetOnConfigureElement(Action<T, CompositeDisposable>? action) => _onConfigureElement = action;

    public void AddElementsOccupyWholeRows(IReadOnlyCollection<T> collection, bool fillEmptyElements)
    {
        _gridNavigator.AddElementsOccupyWholeRows(collection, fillEmptyElements);
        foreach (var element in collection)
            RegisterElement(element);
    }

    public void AddElementToTheEnd(T element)
    {
        _gridNavigator.AddElementToTheEnd(element);
        RegisterElement(element);
    }

    /// <summary>
    /// Goes to the grid only, so Items and the linear search don't contain it.
    /// </summary>
    public void AddEmptyElementToTheEnd() => _gridNavigator.AddEmptyElementToTheEnd();

    /// <summary>
    /// Without a selection the direction is ignored and the first selectable element is taken.
    /// </summary>
    public void MoveBy(GridNavDirection direction) =>
        SelectElement(
            _currentSelected.Value is { } current
                ? _gridNavigator.MoveBy(current, direction)
                : _linearNavigator.SelectFirst()
        );

    /// <summary>
    /// The predicate isn't consulted here, so the choice is up to the caller.
    /// </summary>
    public void Select(T element) => SelectElement(element);

    public void SelectFirst() => SelectElement(_linearNavigator.SelectFirst());

    public void Unselect() => SelectElement(null);

    /// <summary>Removes all elements without calling the deselect action.</summary>
    public void Clear()
    {
        _currentSelected.Value = null;
        // This leaves the composite usable for new elements, whereas after Dispose it disposes
        // whatever is added at once.
        _itemsDisposables.Clear();
        _gridNavigator.Clear();
        _linearNavigator.Clear();
    }

    public void Dispose() => _itemsDisposables.Dispose();

    void RegisterElement(T element)
    {
        _linearNavigator.AddItem(element);
        _onConfigureElement?.Invoke(element, _itemsDisposables);
        if (_elementUpdateObservable == null)
            return;
        _itemsDisposables.Add(
            _elementUpdateObservable(element)
                .Subscribe(_ =>
                {
                    // Updates of unselected elements change nothing. If the selected one is still
                    // selectable, it is selected again and both actions run; if nothing is
                    // selectable, the selection becomes null.
                    if (ReferenceEquals(element, _currentSelected.Value))
                        SelectElement(_linearNavigator.UpdateSelection(element));
                })
        );
    }

    /// <summary>
    /// The value changes last, so the actions still see the old element in CurrentSelected.
    /// Selecting the current element again calls deselect and then select for it.
    /// </summary>
    void SelectElement(T? element)
    {
        if (_currentSelected.Value is { } current)
            _onDeselect?.Invoke(current);
        if (element != null)
            _onSelect?.Invoke(element);
        _currentSelected.Value = element;
    }
}
