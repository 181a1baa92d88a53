namespace Pexa.Utils.GridNavigator;

/// <summary>Elements in rows of a fixed width, and which of them lies one step from another. An element may fill
/// several cells of its row; it is left from its far edge and, upwards and downwards, from the column in which it was
/// entered.</summary>
/// <param name="elementsOnLine">Cells in a row.</param>
/// <param name="enableUpDownJump">Steps out of the grid come in again on the other side.</param>
/// <param name="enableLeftRightJump">Steps past the end of a row go on in the next.</param>
/// <param name="keepDirectionOnEmpty">Where there is nothing to select, look further instead of staying.</param>
/// <param name="rotateCounterClockwise">The grid is shown turned a quarter counter-clockwise.</param>
/// <param name="inverseLeftRight">Rows are shown mirrored.</param>
/// <param name="enableNearestJump">Looking further means the nearest cell of the row that was aimed at.</param>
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

    /// <summary>Elements for which it is true can't be selected.</summary>
    public void SetEmptyPredicate(Func<T, bool>? predicate) => _emptyPredicate = predicate;

    public void SetElementsOnLineAndClear(int count)
    {
        SetElementsOnLineRaw(count);
        Clear();
    }

    /// <summary>The cells stay and flow into the new width.</summary>
    public void SetElementsOnLineRaw(int count) => ElementsOnLine = CheckLine(count);

    public void Clear()
    {
        _elements.Clear();
        _emptyElements.Clear();
    }

    /// <summary>Adds elements and fills their last row: with empty cells, or by making the last element
    /// wider.</summary>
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

    /// <summary>Adds one element as wide as a row.</summary>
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

    /// <summary>The last place of the last row, filled or not.</summary>
    public int MaxIndex() => ElementsOnLine * (MaxRow() + 1) - 1;

    public bool IsEmpty(int index) =>
        index < 0
        || index >= _emptyElements.Count
        || _emptyElements[index]
        || _emptyPredicate?.Invoke(_elements[index]) == true;

    /// <summary>All cells but the empty ones; a wide element comes once a cell.</summary>
    public IEnumerable<T> GetAllElements()
    {
        for (var i = 0; i < _elements.Count; i++)
            if (!_emptyElements[i])
                yield return _elements[i];
    }

    /// <summary>The element one step away, or the given one when there is no way.</summary>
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
    /// <param name="x">1 is to the right.</param>
    /// <param name="y">1 is down.</param>
    public T MoveByNormalized(T selected, int x, int y)
    {
        if (_elements.Count == 0)
            throw new Exception("No elements were provided");
        if (x != 0 && y != 0)
            throw new ArgumentException("Movement when both x and y are non zero is not supported");
        var (dx, dy) = ((inverseLeftRight ? -x : x) % 2, y % 2);

        var from = Leave(selected, dx);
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
            var found = enableNearestJump ? Nearest(from, target) : Onwards(target, step);
            if (found == null)
                return selected;
            target = found.Value;
        }
        return enableUpDownJump || Math.Sign(step) == Math.Sign(target - from) ? _elements[target] : selected;
    }

    /// <summary>The cell of an element from which a step starts.</summary>
    int Leave(T selected, int dx)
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

    /// <summary>The filled cell of the target's row that is nearest to the starting column.</summary>
    int? Nearest(int from, int target)
    {
        var row = IndexToRow(target) * ElementsOnLine;
        var (best, nearest) = (ElementsOnLine, (int?)null);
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

    /// <summary>The next filled cell along the step. Past an end the search goes on one column further, so that it
    /// comes through the whole grid; it ends after that, as not every way leads back to where it began.</summary>
    int? Onwards(int target, int step)
    {
        var at = target;
        for (var tries = 2 * (MaxIndex() + 1); tries > 0; tries--)
        {
            if (at < 0 && step < 0)
                at += MaxIndex();
            else if (at > MaxIndex() && step > 0)
                at -= MaxIndex();
            else
                at += step;
            if (at == target)
                break;
            if (!IsEmpty(at))
                return at;
        }
        return null;
    }

    static int CheckLine(int count) =>
        count >= 1 ? count : throw new ArgumentException("Can't set elements on line count below 1");
}
