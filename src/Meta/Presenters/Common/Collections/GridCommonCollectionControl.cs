/*
 * Lays pooled items out in a grid and answers where an item is and which one lies next to it. Rows
 * and columns aren't stored: they are computed from the item's index and the number of cells that
 * fit the grid's current width. The navigator keeps its own list of the items, filled on binding,
 * so an element must be bound before its row, column or neighbour is asked for.
 */
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Presenters.Common;

/// <summary>A short list in a grid, through which the player can move with a pad.</summary>
public sealed class GridCommonCollectionControl : CommonCollectionControl
{
    readonly GridNavigator<IPoolablePresentationModel> _navigator = new(
        1,
        enableUpDownJump: false,
        enableLeftRightJump: true,
        keepDirectionOnEmpty: true,
        rotateCounterClockwise: false,
        inverseLeftRight: false,
        enableNearestJump: false
    );

    public GridGroup Grid { get; set; } = null!;

    /// <summary>
    /// Empty before a model is bound, so GetFirst then gives null.
    /// </summary>
    IReadOnlyList<IPoolablePresentationModel> Elements => Model?.Items ?? [];

    /// <summary>
    /// A row of n cells has n - 1 gaps, so one gap is added to the width before dividing. With
    /// width 320, cells of 100 and gaps of 10, 330 / 110 gives 3. The grid must be at least one
    /// cell wide, since other methods divide by the result.
    /// </summary>
    public int CalculateItemsInRow() =>
        (int)
            MathF.Floor(
                (Grid.Object.Get<RectTransform>()!.Size.X + Grid.Spacing.X) / (Grid.CellSize.X + Grid.Spacing.X)
            );

    /// <summary>Number of full rows plus one, so the last row may be empty.</summary>
    public int GetRowsCount() => Elements.Count / CalculateItemsInRow() + 1;

    /// <summary>
    /// With 7 items in rows of 3, row 2 has 1 item; with 6 items, row 2 is the empty last row and
    /// has 0.
    /// </summary>
    public int GetItemsInRow(int row)
    {
        var last = GetRowsCount() - 1;
        if (row < 0 || row > last)
            throw new ArgumentException($"Row {row} out of range [0; {last}]");
        return row < last ? CalculateItemsInRow() : Elements.Count % CalculateItemsInRow();
    }

    /// <summary>
    /// Only an empty list gives null. Otherwise the cell must exist: with 7 items in rows of 3, the
    /// last is row 2, column 0, index 6.
    /// </summary>
    public IPoolablePresentationModel? GetElementAt(int row, int column) =>
        Elements.Count == 0 ? null : Elements[row * CalculateItemsInRow() + column];

    public int GetElementRow(IPoolablePresentationModel element) => GetElementRowByIndex(_navigator.IndexOf(element));

    public int GetElementColumn(IPoolablePresentationModel element) =>
        _navigator.IndexOf(element) % CalculateItemsInRow();

    public int GetElementRowByIndex(int index) => index / CalculateItemsInRow();

    public bool HasElement(IPoolablePresentationModel element) => Elements.Contains(element);

    public IPoolablePresentationModel? GetFirst() => GetElementAt(0, 0);

    public IEnumerable<IPoolablePresentationModel> GetPoolableItems() => Elements;

    public IPoolablePresentationModel GoTowards(IPoolablePresentationModel start, GridNavDirection dir)
    {
        // The row length depends on the current width, so it is set before each move and replaces
        // the 1 used while filling.
        _navigator.SetElementsOnLineRaw(CalculateItemsInRow());
        return _navigator.MoveBy(start, dir);
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        _navigator.SetElementsOnLineAndClear(1);
        _navigator.AddElementsOccupyWholeRows(Model.Items, fillEmptyElements: true);
    }
}
