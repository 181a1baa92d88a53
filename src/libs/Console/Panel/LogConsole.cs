using Quorl;

namespace Kestro.DevConsole;

public enum ConsoleView
{
    None,
    Commands,
    Settings,
}

/// <summary>The contents of the console's panel: the log, the commands or settings above it, and a bar for
/// tools.</summary>
public abstract partial class LogConsole : SceneBehaviour
{
    ConsoleSettings _settings = null!;
    PlayerPrefsBase _prefs = null!;
    CommandEntry _settingsEntry = null!;
    float _logTop;

    public Box Backdrop { get; set; } = null!;
    public LogPane LogPane { get; set; } = null!;
    public SceneObject Views { get; set; } = null!;
    public CommandBrowser Browser { get; set; } = null!;
    public SceneObject Help { get; set; } = null!;
    public ConsolePage Page { get; set; } = null!;
    public ConsoleEntry CommandsTab { get; set; } = null!;
    public ConsoleEntry SettingsTab { get; set; } = null!;
    public SceneObject Fps { get; set; } = null!;

    public ConsoleView View { get; private set; }

    protected UserInterface UI { get; private set; } = null!;

    public void SetDependency(UserInterface ui, ConsoleSettings settings, PlayerPrefsBase prefs)
    {
        UI = ui;
        _settings = settings;
        _prefs = prefs;
    }

    /// <summary>Shows a view, or closes it if it is already shown. Returns whether it is shown now.</summary>
    public bool OpenView(ConsoleView view)
    {
        ShowView(View == view ? ConsoleView.None : view);
        return View == view;
    }

    /// <summary>Shows a page on top of the command until the tester goes back.</summary>
    public void PushSubView(ViewBuilder view)
    {
        Open();
        if (View == ConsoleView.None)
            ShowView(ConsoleView.Commands);
        Page.Push(view);
    }

    protected override void OnAwake()
    {
        _logTop = LogRect.AnchorMax.Y;
        _settingsEntry = new CommandEntry(new ConsoleSettingsCommand(_settings), _prefs);
        _settings.ShowFps.Subscribe(isShown => Fps.Active = isShown).EndWith(this);
        _settings
            .BackgroundTransparency.Subscribe(alpha => Backdrop.Color = Backdrop.Color with { A = alpha })
            .EndWith(this);
        CommandsTab.Button.Clicked.Subscribe(_ => OpenView(ConsoleView.Commands));
        SettingsTab.Button.Clicked.Subscribe(_ => OpenView(ConsoleView.Settings));
        Browser.Chosen.Subscribe(Choose);
        Page.RunPressed.Subscribe(entry => Run(entry));
        Finder.OnValueChanged += Find;
    }

    protected virtual void OnViewShown(bool isShown) { }

    protected abstract void Open();

    /// <summary>Closes the panel after a command whose effect is to be seen in the game.</summary>
    protected abstract void Close();

    protected void ShowView(ConsoleView view)
    {
        View = view;
        Views.Active = view != ConsoleView.None;
        Browser.Object.Active = view == ConsoleView.Commands;
        Help.Active = view == ConsoleView.Settings;
        CommandsTab.IsChosen = view == ConsoleView.Commands;
        SettingsTab.IsChosen = view == ConsoleView.Settings;
        LogRect.AnchorMax = LogRect.AnchorMax with { Y = Views.Active ? _logTop : 1 };
        LogPane.Invalidate();

        if (view == ConsoleView.Commands)
            ShowCommands();
        else
            Page.Show(view == ConsoleView.Settings ? new CommandViewBuilder(_settingsEntry) : null);
        OnViewShown(Views.Active);
    }

    RectTransform LogRect => LogPane.Object.Get<RectTransform>()!;
}
