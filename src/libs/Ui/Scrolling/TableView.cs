using Engine.Tweens;

namespace Kestro.UI;

public interface ITableViewDataSource
{
    int NumberOfRowsInTableView(TableView table);
    float SizeForRowInTableView(TableView table, int row);

    /// <summary>Usually one of <see cref="TableView.ReusableCellForRow"/>, filled for the row.</summary>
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

    /// <summary>The rows that have cells.</summary>
    (int First, int Count) VisibleRange { get; }
    float ContentSize { get; }
    float Position { get; }
    TableViewCell? ReusableCellForRow(int row);
    TableViewCell? CellForRow(int row);
    float PositionForRow(int row, float pivot = 0);
    void ReloadData();
    void SetPosition(float newPosition, float time = 0, float pivot = 0);
}

/// <summary>Rows of any size, of which only those near the view have cells. The row nearest to the view's start becomes
/// the selected one, and stays it until its own start is half its size away.</summary>
public sealed class TableView : SceneBehaviour, ITableView
{
    readonly Dictionary<int, TableViewCell> _visibleCells = [];
    readonly Queue<TableViewCell> _reusableCells = [];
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
            field = value;
            _requiresReload = true;
        }
    }

    /// <summary>From the start of the content to that of the view.</summary>
    public float Position { get; private set; }
    public float LastTargetPosition { get; private set; }
    public TableViewCell? SelectedCell { get; private set; }
    public (int First, int Count) VisibleRange { get; private set; }
    public bool IsVertical => Orientation == TableViewOrientation.Vertical;

    /// <summary>How far it can be scrolled.</summary>
    public float ContentSize => Scroll.Size - ViewSize;
    public float DistanceToTarget => MathF.Abs(Position - LastTargetPosition);
    public bool IsMoving => _tween is { IsPlaying: true } || Scroll.Velocity != Vector2.Zero;
    float ViewSize => Scroll.ViewRect.Size[IsVertical ? 1 : 0];

    public void Init(ITableViewDataSource dataSource, ITableViewDelegate? tableDelegate = null)
    {
        DataSource = dataSource;
        Delegate = tableDelegate;
        if (!_isStarted)
            FollowScroll();
        _isStarted = true;
        Scroll.SetOrientation(Orientation);
        ReloadData();
    }

    /// <summary>Without rows it asks again in each frame.</summary>
    public void ReloadData()
    {
        ParkAllBut(0, -1);
        _sizes = new float[DataSource!.NumberOfRowsInTableView(this)];
        _starts = new float[_sizes.Length];
        _requiresReload = _sizes.Length == 0;
        var at = StartOffset;
        for (var row = 0; row < _sizes.Length; row++)
        {
            _starts[row] = at;
            _sizes[row] = MathF.Max(0, DataSource.SizeForRowInTableView(this, row));
            at += _sizes[row] + Spacing;
        }
        Scroll.Size = _sizes.Length == 0 ? 0 : at - Spacing + EndOffset;
        RefreshVisibleCells();
    }

    /// <summary>Asks for the cells anew, and keeps the rows and their sizes.</summary>
    public void CreateCells()
    {
        ParkAllBut(0, -1);
        RefreshVisibleCells();
    }

    /// <summary>The one that lies under the middle of the view.</summary>
    public TableViewCell? GetCurrentCellOnCenter()
    {
        var middle = Position + ViewSize / 2;
        return CellForRow(Array.FindLastIndex(_starts, start => start <= middle));
    }

    public int NumberOfRows() => _sizes.Length;

    public int GetCurrentCellRow() => SelectedCell?.RowNumber ?? 0;

    public float CurrentRowSize() => DataSource!.SizeForRowInTableView(this, GetCurrentCellRow());

    public TableViewCell? CellForRow(int row) => _visibleCells.GetValueOrDefault(row);

    /// <param name="pivot">0 is where the row starts, 1 where it ends.</param>
    public float PositionForRow(int row, float pivot = 0) =>
        row < 0 || row >= _sizes.Length ? 0 : _starts[row] + _sizes[row] * pivot;

    /// <summary>Null when there is neither a spare one nor a template.</summary>
    public TableViewCell? ReusableCellForRow(int row)
    {
        var cell = _reusableCells.TryDequeue(out var spare)
            ? spare
            : CellTemplate?.Copy(Stage, Scroll.Content.Object).Get<TableViewCell>();
        cell?.Object.Active = true;
        return cell;
    }

    public void ScrollToCell(int row, float time = 0, float pivot = 0)
    {
        Scroll.StopMovement();
        SetPosition(row <= 0 ? 0 : PositionForRow(row, pivot), time, pivot);
    }

    /// <summary>Brings a position to a share of the view, unless the player is dragging.</summary>
    public void SetPosition(float newPosition, float time = 0, float pivot = 0)
    {
        KillTween();
        if (_isDragging)
            return;
        LastTargetPosition = Math.Clamp(newPosition, 0, PositionForRow(_sizes.Length - 1, pivot));
        var goal = LastTargetPosition - ViewSize * pivot;
        if (time <= 0 || !IsRunning)
            Apply(goal);
        else
            _tween = Tween.To(() => Position, Apply, goal, time);
    }

    public void KillTween() => _tween?.Kill();

    public void DestroyAllCells()
    {
        ParkAllBut(0, -1);
        while (_reusableCells.TryDequeue(out var cell))
            cell.Object.Destroy();
    }

    internal void CellClick(TableViewCell cell, bool isDouble)
    {
        var row = cell.RowNumber;
        var restsOnIt = !_isDragging && cell == SelectedCell && MathF.Abs(Position - _starts[row]) <= _sizes[row] / 16;
        if (isDouble && restsOnIt)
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

    bool IsNear(int row) => MathF.Abs(Position - _starts[row]) <= (Spacing + _sizes[row]) / 2;

    void FollowScroll()
    {
        Scroll.OnValueChanged.Subscribe(share =>
        {
            Position = MathF.Max(0, ContentSize) * (IsVertical ? 1 - share.Y : share.X);
            _requiresRefresh = true;
        });
        Scroll.OnDragBegin += KillTween;
        Scroll.OnDragBegin += () => _isDragging = true;
        Scroll.OnDragEnd += () => _isDragging = false;
    }

    void Apply(float position)
    {
        if (ContentSize <= 0)
            return;
        Position = Math.Clamp(position, 0, ContentSize);
        Scroll.SetNormalizedPosition(IsVertical ? 1 - Position / ContentSize : Position / ContentSize);
        _requiresRefresh = true;
    }

    /// <summary>The one that starts nearest.</summary>
    int RowAt(float position)
    {
        var found = Array.BinarySearch(_starts, position);
        var after = Math.Min(found < 0 ? ~found : found, _starts.Length - 1);
        return after > 0 && position - _starts[after - 1] <= _starts[after] - position ? after - 1 : after;
    }

    void RefreshVisibleCells()
    {
        _requiresRefresh = false;
        if (_sizes.Length == 0)
            return;
        var first = RowAt(Position - ViewSize);
        var last = RowAt(Position + 2 * ViewSize);
        ParkAllBut(first, last);
        for (var row = first; row <= last; row++)
        {
            if (!_visibleCells.ContainsKey(row))
                CreateCell(row);
            // Later rows lie over earlier ones, whichever was made first.
            _visibleCells[row].Object.SiblingIndex = row - first;
        }
    }

    void ParkAllBut(int first, int last)
    {
        VisibleRange = (first, last - first + 1);
        foreach (var (row, cell) in _visibleCells)
        {
            if (row >= first && row <= last)
                continue;
            _visibleCells.Remove(row);
            _reusableCells.Enqueue(cell);
            cell.Object.Active = false;
            if (cell == SelectedCell)
                SelectedCell = null;
        }
    }

    void CreateCell(int row)
    {
        var cell = _visibleCells[row] = DataSource!.CellForRowInTableView(this, row);
        if (cell.Object.Parent != Scroll.Content.Object)
            cell.Object.SetParent(Scroll.Content.Object);
        cell.Table = this;
        cell.RowNumber = row;
        if (IsVertical)
            cell.Rect.Put(1, Scroll.Size - PositionForRow(row, 1), _sizes[row]);
        else
            cell.Rect.Put(0, _starts[row], _sizes[row]);
    }
}
