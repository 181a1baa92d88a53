namespace Pexa.Utils.GridNavigator;

/// <summary>Finds the next element of a menu in a direction. The elements fill rows with a fixed number of cells. An
/// element may fill several cells of its row: sideways it is left at its edge, up or down from the column in which it
/// was entered.</summary>
/// <param name="elementsOnLine">Number of cells in a row.</param>
/// <param name="enableUpDownJump">Whether steps out of the grid continue on the opposite side.</param>
/// <param name="enableLeftRightJump">Whether steps past the end of a row continue in the next row.</param>
/// <param name="keepDirectionOnEmpty">Whether to search further if the next cell can't be selected; otherwise the
/// selection stays.</param>
/// <param name="rotateCounterClockwise">Whether the grid is displayed with a quarter turn counter-clockwise.</param>
/// <param name="inverseLeftRight">Whether rows are displayed from right to left.</param>
/// <param name="enableNearestJump">Whether the search goes to the nearest selectable cell of the target's row, instead
/// of continuing in the direction.</param>
public sealed class GridNavigator<T>(
    int elementsOnLine,
    bool enableUpDownJump,
    bool enableLeftRightJump,
    bool keepDirectionOnEmpty,
    bool rotateCounterClockwise,
    bool inverseLeftRight,
    bool enableNearestJump
)
{
    readonly List<bool> _emptyElements = [];
    readonly List<T> _elements = [];
    Func<T, bool>? _emptyPredicate;
    int _lastColumn = -1;

    public int ElementsOnLine { get; private set; } = CheckLine(elementsOnLine);

    /// <summary>Sets which elements can't be selected.</summary>
    public void SetEmptyPredicate(Func<T, bool>? predicate) => _emptyPredicate = predicate;

    public void SetElementsOnLineAndClear(int count)
    {
        SetElementsOnLineRaw(count);
        Clear();
    }

    /// <summary>Changes the number of cells in a row. The elements are kept and distributed over the new
    /// rows.</summary>
    public void SetElementsOnLineRaw(int count) => ElementsOnLine = CheckLine(count);

    public void Clear()
    {
        _elements.Clear();
        _emptyElements.Clear();
    }

    /// <summary>Adds elements and fills up the last row, either with empty cells or by widening the last
    /// element.</summary>
    public void AddElementsOccupyWholeRows(IEnumerable<T> collection, bool fillEmptyElements)
    {
        var elements = inverseLeftRight ? collection.Reverse().ToArray() : collection.ToArray();
        var padding = (ElementsOnLine - elements.Length % ElementsOnLine) % ElementsOnLine;
        var filler = padding > 0 && fillEmptyElements ? default! : elements.Last();
        foreach (var element in elements)
            AddElementToTheEnd(element);
        for (var i = 0; i < padding; i++)
            Add(filler, fillEmptyElements);
    }

    /// <summary>Adds an element that fills a whole row.</summary>
    public void AddElementsOccupyWholeRows(T element) => AddElementsOccupyWholeRows([element], false);

    public void AddElementToTheEnd(T element) => Add(element, false);

    public void AddEmptyElementToTheEnd() => Add(default!, true);

    void Add(T element, bool empty)
    {
        _elements.Add(element);
        _emptyElements.Add(empty);
    }

    public bool Contain(T element) => _elements.Contains(element);

    public int IndexOf(T element) => _elements.IndexOf(element);

    public int IndexOfRow(T element) => IndexOf(element) / ElementsOnLine;

    public int IndexToRow(int index) => index / ElementsOnLine;

    public int IndexToColumn(int index) => index % ElementsOnLine;

    public int MinColumn() => 0;

    public int MaxColumn() => ElementsOnLine - 1;

    public int MinRow() => 0;

    public int MaxRow() => (_elements.Count - 1) / ElementsOnLine;

    /// <summary>Returns the index of the last cell in the last row, even if it has no element.</summary>
    public int MaxIndex() => ElementsOnLine * (MaxRow() + 1) - 1;

    public bool IsEmpty(int index) =>
        index < 0
        || index >= _emptyElements.Count
        || _emptyElements[index]
        || _emptyPredicate?.Invoke(_elements[index]) == true;

    /// <summary>Returns the elements of all cells that aren't empty. An element that fills several cells is
    /// repeated.</summary>
    public IEnumerable<T> GetAllElements()
    {
        for (var i = 0; i < _elements.Count; i++)
            if (!_emptyElements[i])
                yield return _elements[i];
    }

    /// <summary>Returns the next element in a direction, or the given one if there is none.</summary>
    public T MoveBy(T selected, GridNavDirection direction) =>
        (rotateCounterClockwise ? direction.RotateClockwise() : direction) switch
        {
            GridNavDirection.Up => MoveByNormalized(selected, 0, -1),
            GridNavDirection.Right => MoveByNormalized(selected, 1, 0),
            GridNavDirection.Down => MoveByNormalized(selected, 0, 1),
            GridNavDirection.Left => MoveByNormalized(selected, -1, 0),
            var other => throw new ArgumentOutOfRangeException(nameof(direction), other, null),
        };

    /// <inheritdoc cref="MoveBy"/>
    /// <param name="x">1 moves to the right.</param>
    /// <param name="y">1 moves down.</param>
    public T MoveByNormalized(T selected, int x, int y)
    {
        if (_elements.Count == 0)
            throw new Exception("No elements were provided");
        if (x != 0 && y != 0)
            throw new ArgumentException("Movement when both x and y are non zero is not supported");
        var (dx, dy) = ((inverseLeftRight ? -x : x) % 2, y % 2);

        var from = FindStartCell(selected, dx);
        _lastColumn = IndexToColumn(from);
        if (!enableLeftRightJump && (dx == -1 && _lastColumn == 0 || dx == 1 && _lastColumn == MaxColumn()))
            return selected;
        if (from < 0)
            throw new Exception("Given selected element wasn't provided");

        var step = dy * ElementsOnLine + dx;
        var target = from + step;
        if (target < 0 || target > MaxIndex())
        {
            if (!enableUpDownJump)
                return selected;
            target = target < 0 ? MaxIndex() : target % (MaxIndex() + 1);
        }
        if (IsEmpty(target))
        {
            if (!keepDirectionOnEmpty)
                return selected;
            var found = enableNearestJump ? Nearest(from, target) : SearchOnwards(target, step);
            if (found == null)
                return selected;
            target = found.Value;
        }
        return enableUpDownJump || Math.Sign(step) == Math.Sign(target - from) ? _elements[target] : selected;
    }

    /// <summary>Returns the cell of an element from which a step starts.</summary>
    int FindStartCell(T selected, int dx)
    {
        var same = EqualityComparer<T>.Default;
        var from = IndexOf(selected);
        if (dx != 0)
        {
            while (from + dx >= 0 && from + dx < _elements.Count && same.Equals(_elements[from + dx], selected))
                from += dx;
            return from;
        }
        var entered = from - IndexToColumn(from) + _lastColumn;
        return from >= 0 && _lastColumn >= 0 && entered < _elements.Count && same.Equals(_elements[entered], selected)
            ? entered
            : from;
    }

    /// <summary>Returns the selectable cell in the target's row that is nearest to the starting column.</summary>
    int? Nearest(int from, int target)
    {
        var row = IndexToRow(target) * ElementsOnLine;
        var best = ElementsOnLine;
        int? nearest = null;
        for (var i = 0; i < ElementsOnLine; i++)
        {
            var distance = Math.Abs(from - (row - ElementsOnLine) - i);
            if (!IsEmpty(row + i) && distance < best)
            {
                best = distance;
                nearest = row + i;
            }
        }
        return nearest;
    }

    /// <summary>Returns the next selectable cell in the direction of the step. At the end of the grid the search
    /// continues one column further, to reach all cells. The number of steps is limited, as not every search returns to
    /// its start.</summary>
    int? SearchOnwards(int target, int step)
    {
        var index = target;
        for (var tries = 2 * (MaxIndex() + 1); tries > 0; tries--)
        {
            if (index < 0 && step < 0)
                index += MaxIndex();
            else if (index > MaxIndex() && step > 0)
                index -= MaxIndex();
            else
                index += step;
            if (index == target)
                break;
            if (!IsEmpty(index))
                return index;
        }
        return null;
    }

    static int CheckLine(int count) =>
        count >= 1 ? count : throw new ArgumentException("Can't set elements on line count below 1");
}
