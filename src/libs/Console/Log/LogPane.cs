namespace Kestro.DevConsole;

/// <summary>Shows the log, filtered by text and by kind. It scrolls to new lines unless the tester has scrolled
/// back.</summary>
public sealed class LogPane : SceneBehaviour, IListSource
{
    const float RowHeight = 26;
    const int MaxDetailLetters = 6000;
    static readonly string[] KindNames = ["Info", "Warnings", "Errors"];

    readonly List<LogRow> _idle = [];
    ConsoleLog _log = null!;
    ConsoleSettings _settings = null!;
    UserInterface _ui = null!;
    LogEntry[] _shown = [];
    LogEntry? _opened;
    int? _version;

    public InputField Filter { get; set; } = null!;
    public RecyclingList Lines { get; set; } = null!;
    public SceneObject Nothing { get; set; } = null!;
    public Button Clear { get; set; } = null!;
    public Button Copy { get; set; } = null!;
    public SceneObject Detail { get; set; } = null!;
    public Label DetailText { get; set; } = null!;
    public Button CloseDetail { get; set; } = null!;

    /// <summary>Toggles in the order of <see cref="LogKind"/>.</summary>
    public Toggle[] Kinds { get; set; } = [];

    public void SetDependency(ConsoleLog log, ConsoleSettings settings, UserInterface ui)
    {
        _log = log;
        _settings = settings;
        _ui = ui;
    }

    protected override void OnAwake()
    {
        Filter.Changed.Subscribe(_ => Invalidate());
        foreach (var kind in Kinds)
            kind.Changed.Subscribe(_ => Invalidate());
        _settings.ShowTimestamp.Subscribe(_ => Invalidate()).EndWith(this);
        Clear.Clicked.Subscribe(_ => _log.Clear());
        Copy.Clicked.Subscribe(_ => _ui.Devices.Clipboard.Text = TextToCopy());
        CloseDetail.Clicked.Subscribe(_ => Open(null));
    }

    protected override void OnStart() => Lines.Source = this;

    protected override void OnEnabled() => Invalidate();

    protected override void OnFrame(in FrameTime time)
    {
        if (_version == _log.Version)
            return;
        var follows = _version == null || Lines.ScrollPosition >= Lines.Scroll.Hidden.Y - RowHeight;
        _version = _log.Version;
        var focused = _ui.Focus.IsVisible ? _ui.Focus.Selected?.Get<LogRow>()?.Entry : null;
        Select(_log.Read());
        Lines.Reload(keepPosition: true);
        if (focused != null)
            KeepFocusOn(focused);
        else if (follows)
            Lines.ScrollPosition = Lines.Scroll.Hidden.Y;
    }

    /// <summary>Moves the focus to the row that shows the entry now. Rows are assigned to entries again with each new
    /// line.</summary>
    void KeepFocusOn(LogEntry entry)
    {
        var rows = Lines.ActiveCells.Cast<LogRow>();
        var row = rows.FirstOrDefault(candidate => candidate.Entry == entry) ?? rows.LastOrDefault();
        _ui.Focus.Select(row?.Object ?? Filter.Object);
    }

    /// <summary>Makes the pane filter the lines again and scroll to the last one.</summary>
    internal void Invalidate() => _version = null;

    void Select(LogEntry[] all)
    {
        LogEntry[] matching =
        [
            .. all.Where(entry => entry.Message.Contains(Filter.Text, StringComparison.OrdinalIgnoreCase)),
        ];
        foreach (var (kind, toggle) in Kinds.Index())
            toggle.Object.Find<Label>()!.Text = $"{KindNames[kind]} {matching.Count(entry => (int)entry.Kind == kind)}";
        _shown = [.. matching.Where(entry => Kinds[(int)entry.Kind].IsOn)];
        Nothing.Active = _shown.Length == 0;
    }

    string TextToCopy() => _opened?.FullText ?? string.Join('\n', _shown.Select(entry => entry.Message));

    void Open(LogEntry? entry)
    {
        _opened = entry;
        Detail.Active = entry != null;
        var text = entry?.FullText ?? "";
        DetailText.Text = text[..Math.Min(text.Length, MaxDetailLetters)];
    }

    int IListSource.Count() => _shown.Length;

    float IListSource.Size(int index) => RowHeight;

    ListCell IListSource.View(int index)
    {
        var row = _idle is [.., var last] ? last : NewRow();
        _idle.Remove(row);
        row.Show(_shown[index], _settings.ShowTimestamp.Value);
        return row;
    }

    void IListSource.Release(ListCell cell)
    {
        cell.Object.Active = false;
        _idle.Add((LogRow)cell);
    }

    LogRow NewRow()
    {
        var row = _ui.Views!.Create<LogRow>("console/LogRow", Lines.Scroll.Content.Object);
        row.Button.Clicked.Subscribe(_ => Open(row.Entry));
        return row;
    }
}
