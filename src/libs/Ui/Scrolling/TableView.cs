/*
 * Shows a long list with few cells, by giving the cells of rows that leave the surroundings of the
 * view to rows that enter them. Init connects the table to its scroll and must come before other
 * use. ReloadData asks the data source for the sizes, lays out the rows and creates the cells near
 * the view. Scrolling, by the player or through SetPosition, only updates Position and marks the
 * cells as outdated. OnFrame then reloads or refreshes and finally chooses the selected cell,
 * which requires that the cells are current.
 */
using Engine.Tweens;

namespace Kestro.UI;

public interface ITableViewDataSource
{
    int NumberOfRowsInTableView(TableView table);
    float SizeForRowInTableView(TableView table, int row);

    /// <summary>Returns the cell of a row, usually a filled <see cref="TableView.ReusableCellForRow"/>.</summary>
    TableViewCell CellForRowInTableView(TableView table, int row);
}

public interface ITableViewDelegate
{
    void TableViewDidHighlightCellForRow(TableView table, int row);
    void TableViewDidSelectCellForRow(TableView table, int row);
    void TableViewDoubleClickCellForRow(TableView table, int row);
}

public interface ITableView
{
    ITableViewDataSource? DataSource { get; set; }
    ITableViewDelegate? Delegate { get; set; }
    SceneObject? CellTemplate { get; set; }

    /// <summary>Range of rows that have cells.</summary>
    (int First, int Count) VisibleRange { get; }
    float ContentSize { get; }
    float Position { get; }
    TableViewCell? ReusableCellForRow(int row);
    TableViewCell? CellForRow(int row);
    float PositionForRow(int row, float pivot = 0);
    void ReloadData();
    void SetPosition(float newPosition, float time = 0, float pivot = 0);
}

/// <summary>List of rows with any size. Only rows near the view have cells. The row nearest to the start of the view is
/// selected; it stays selected until its start is half its size away.</summary>
public sealed class TableView : SceneBehaviour, ITableView
{
    /// <summary>
    /// Keyed by row. A recycled cell moves from here to _reusableCells, so it is not in both.
    /// </summary>
    readonly Dictionary<int, TableViewCell> _visibleCells = [];
    readonly Queue<TableViewCell> _reusableCells = [];
    /// <summary>
    /// Both are indexed by row and replaced together in ReloadData. RowAt searches the starts by
    /// bisection, so they must ascend.
    /// </summary>
    float[] _starts = [],
        _sizes = [];
    bool _isStarted,
        _requiresReload,
        _requiresRefresh,
        _isDragging;
    Tween? _tween;

    public event Action<TableViewCell?>? OnSelectCell;
    public event Action<TableViewCell>? OnCellClick;

    public TableViewScroll Scroll { get; set; } = null!;
    public TableViewOrientation Orientation { get; set; }
    public float Spacing { get; set; }
    public float StartOffset { get; set; }
    public float EndOffset { get; set; }
    public SceneObject? CellTemplate { get; set; }
    public ITableViewDelegate? Delegate { get; set; }

    public ITableViewDataSource? DataSource
    {
        get;
        set
        {
            // Only marks the rows as outdated; they are loaded in the next frame after Init has
            // run, or by Init itself.
            field = value;
            _requiresReload = true;
        }
    }

    /// <summary>Distance from the start of the content to the start of the view.</summary>
    public float Position { get; private set; }
    public float LastTargetPosition { get; private set; }
    public TableViewCell? SelectedCell { get; private set; }
    public (int First, int Count) VisibleRange { get; private set; }
    public bool IsVertical => Orientation == TableViewOrientation.Vertical;

    /// <summary>Largest scroll distance.</summary>
    public float ContentSize => Scroll.Size - ViewSize;
    public float DistanceToTarget => MathF.Abs(Position - LastTargetPosition);
    public bool IsMoving => _tween is { IsPlaying: true } || Scroll.Velocity != Vector2.Zero;
    float ViewSize => Scroll.ViewRect.Size[IsVertical ? 1 : 0];

    public void Init(ITableViewDataSource dataSource, ITableViewDelegate? tableDelegate = null)
    {
        DataSource = dataSource;
        Delegate = tableDelegate;
        // A later Init must not subscribe again, or each scroll event would be handled twice.
        if (!_isStarted)
            FollowScroll();
        _isStarted = true;
        Scroll.SetOrientation(Orientation);
        ReloadData();
    }

    /// <summary>Loads all rows again. While there are none, this is repeated in each frame.</summary>
    public void ReloadData()
    {
        // The range from 0 to -1 is empty, so all cells are recycled. This also clears
        // SelectedCell, which could otherwise make IsNear index the new arrays with a row that no
        // longer exists.
        RecycleAllExcept(0, -1);
        _sizes = new float[DataSource!.NumberOfRowsInTableView(this)];
        _starts = new float[_sizes.Length];
        _requiresReload = _sizes.Length == 0;
        var nextStart = StartOffset;
        for (var row = 0; row < _sizes.Length; row++)
        {
            _starts[row] = nextStart;
            // A negative size counts as 0, as it could break the ascending order of the starts.
            _sizes[row] = MathF.Max(0, DataSource.SizeForRowInTableView(this, row));
            nextStart += _sizes[row] + Spacing;
        }
        // The spacing after the last row is taken off again. Three rows of 100 with spacing 10 and
        // offsets of 5 start at 5, 115 and 225 and give 335 - 10 + 5 = 330. This must precede the
        // refresh, because CreateCell places vertical rows by Scroll.Size.
        Scroll.Size = _sizes.Length == 0 ? 0 : nextStart - Spacing + EndOffset;
        RefreshVisibleCells();
    }

    /// <summary>Creates the cells again, but keeps the rows and their sizes.</summary>
    public void CreateCells()
    {
        RecycleAllExcept(0, -1);
        RefreshVisibleCells();
    }

    /// <summary>Returns the cell in the middle of the view.</summary>
    public TableViewCell? GetCurrentCellOnCenter()
    {
        var middle = Position + ViewSize / 2;
        // A gap between rows counts towards the row before it. If no row starts before the middle,
        // the index is -1 and the result is null.
        return CellForRow(Array.FindLastIndex(_starts, start => start <= middle));
    }

    public int NumberOfRows() => _sizes.Length;

    /// <summary>
    /// Returns 0 also when no cell is selected.
    /// </summary>
    public int GetCurrentCellRow() => SelectedCell?.RowNumber ?? 0;

    public float CurrentRowSize() => DataSource!.SizeForRowInTableView(this, GetCurrentCellRow());

    public TableViewCell? CellForRow(int row) => _visibleCells.GetValueOrDefault(row);

    /// <param name="pivot">Position in the row, from 0 for its start to 1 for its end.</param>
    public float PositionForRow(int row, float pivot = 0) =>
        row < 0 || row >= _sizes.Length ? 0 : _starts[row] + _sizes[row] * pivot;

    /// <summary>Returns an unused cell or a copy of the template; null if there is neither.</summary>
    public TableViewCell? ReusableCellForRow(int row)
    {
        // A spare cell still has the content of its former row, so the data source has to fill it
        // anew.
        var cell = _reusableCells.TryDequeue(out var spare)
            ? spare
            : CellTemplate?.Copy(Stage, Scroll.Content.Object).Get<TableViewCell>();
        cell?.Object.Active = true;
        return cell;
    }

    public void ScrollToCell(int row, float time = 0, float pivot = 0)
    {
        Scroll.StopMovement();
        // The first row scrolls to 0 and not to its own start, which keeps StartOffset in view.
        SetPosition(row <= 0 ? 0 : PositionForRow(row, pivot), time, pivot);
    }

    /// <summary>Scrolls a position to a given share of the view, unless the player is dragging.</summary>
    public void SetPosition(float newPosition, float time = 0, float pivot = 0)
    {
        KillTween();
        if (_isDragging)
            return;
        // The target is a point in the content, limited to the last row; without rows it is 0. For
        // a row at 1000 of size 100 and pivot 0.5 it is 1050, and a view of 400 then starts at
        // 1050 - 200 = 850. Apply limits that start to the scroll range.
        LastTargetPosition = Math.Clamp(newPosition, 0, PositionForRow(_sizes.Length - 1, pivot));
        var targetPosition = LastTargetPosition - ViewSize * pivot;
        if (time <= 0 || !IsRunning)
            Apply(targetPosition);
        else
            _tween = Tween.To(() => Position, Apply, targetPosition, time);
    }

    public void KillTween() => _tween?.Kill();

    public void DestroyAllCells()
    {
        RecycleAllExcept(0, -1);
        while (_reusableCells.TryDequeue(out var cell))
            cell.Object.Destroy();
    }

    internal void CellClick(TableViewCell cell, bool isDouble)
    {
        var row = cell.RowNumber;
        // A double click counts only when the selected row has come to rest: a row of 160 may be
        // at most 10 from the start of the view.
        var isAtSelectedRow =
            !_isDragging && cell == SelectedCell && MathF.Abs(Position - _starts[row]) <= _sizes[row] / 16;
        if (isDouble && isAtSelectedRow)
            Delegate?.TableViewDoubleClickCellForRow(this, row);
        OnCellClick?.Invoke(cell);
    }

    protected override void OnFrame(in FrameTime time)
    {
        if (!_isStarted)
            return;
        if (_requiresReload)
            ReloadData();
        if (_requiresRefresh)
            RefreshVisibleCells();
        if (SelectedCell is { } selected && IsNear(selected.RowNumber))
            return;
        var nearest = _sizes.Length == 0 ? null : CellForRow(RowAt(Position));
        if (nearest == SelectedCell)
            return;
        SelectedCell = nearest;
        OnSelectCell?.Invoke(nearest);
    }

    protected override void OnDestroyed() => KillTween();

    /// <summary>
    /// With size 100 and spacing 10, a row keeps the selection up to 55 away on either side.
    /// </summary>
    bool IsNear(int row) => MathF.Abs(Position - _starts[row]) <= (Spacing + _sizes[row]) / 2;

    void FollowScroll()
    {
        Scroll.OnValueChanged.Subscribe(share =>
        {
            // The vertical share counts from the lower end, so with a ContentSize of 1000 a share
            // of 0.8 is position 200. Rows that all fit give a negative ContentSize, which counts
            // as 0.
            Position = MathF.Max(0, ContentSize) * (IsVertical ? 1 - share.Y : share.X);
            _requiresRefresh = true;
        });
        // A running tween would otherwise pull the content away from the pointer.
        Scroll.OnDragBegin += KillTween;
        Scroll.OnDragBegin += () => _isDragging = true;
        Scroll.OnDragEnd += () => _isDragging = false;
    }

    void Apply(float position)
    {
        // Without a scroll range there is nothing to move, and the division below would fail to
        // give a usable share.
        if (ContentSize <= 0)
            return;
        Position = Math.Clamp(position, 0, ContentSize);
        Scroll.SetNormalizedPosition(IsVertical ? 1 - Position / ContentSize : Position / ContentSize);
        _requiresRefresh = true;
    }

    /// <summary>Returns the row whose start is nearest to a position.</summary>
    int RowAt(float position)
    {
        var found = Array.BinarySearch(_starts, position);
        // A missing position yields the complement of the next larger index, which is past the end
        // behind the last start. With starts 0, 100 and 200, position 130 finds 2 and returns row
        // 1, as 30 is less than 70; a tie goes to the earlier row. Callers make sure that there
        // are rows.
        var after = Math.Min(found < 0 ? ~found : found, _starts.Length - 1);
        return after > 0 && position - _starts[after - 1] <= _starts[after] - position ? after - 1 : after;
    }

    void RefreshVisibleCells()
    {
        _requiresRefresh = false;
        if (_sizes.Length == 0)
            return;
        // The range covers one view size before and after the view: at position 1000 with a view
        // of 400 it runs from the row nearest to 600 to the one nearest to 1800.
        var first = RowAt(Position - ViewSize);
        var last = RowAt(Position + 2 * ViewSize);
        // Recycling comes first so that the freed cells can serve the new rows.
        RecycleAllExcept(first, last);
        for (var row = first; row <= last; row++)
        {
            if (!_visibleCells.ContainsKey(row))
                CreateCell(row);
            // Later rows are drawn over earlier ones, independent of the order of their creation.
            _visibleCells[row].Object.SiblingIndex = row - first;
        }
    }

    void RecycleAllExcept(int first, int last)
    {
        VisibleRange = (first, last - first + 1);
        foreach (var (row, cell) in _visibleCells)
        {
            if (row >= first && row <= last)
                continue;
            // Removing entries does not invalidate the enumeration of a Dictionary, whereas adding
            // would.
            _visibleCells.Remove(row);
            _reusableCells.Enqueue(cell);
            cell.Object.Active = false;
            // OnSelectCell is not raised here. OnFrame raises it when it selects the next cell,
            // even if that shows the same row.
            if (cell == SelectedCell)
                SelectedCell = null;
        }
    }

    void CreateCell(int row)
    {
        // The row number is set after the data source returns, so a reused cell may still carry
        // its former number while it is filled.
        var cell = _visibleCells[row] = DataSource!.CellForRowInTableView(this, row);
        if (cell.Object.Parent != Scroll.Content.Object)
            cell.Object.SetParent(Scroll.Content.Object);
        cell.Table = this;
        cell.RowNumber = row;
        // Vertical rows are placed from the lower end: in a content of 330, a row from 5 to 105 is
        // put at 225.
        if (IsVertical)
            cell.Rect.Put(1, Scroll.Size - PositionForRow(row, 1), _sizes[row]);
        else
            cell.Rect.Put(0, _starts[row], _sizes[row]);
    }
}
