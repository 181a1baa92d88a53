using Engine.Input;

namespace Kestro.DevConsole;

/// <summary>The console, with the keys that open and close it.</summary>
public sealed class KestroConsole : LogConsole
{
    bool _wasEditing;

    public SceneObject Panel { get; set; } = null!;
    public Button Hide { get; set; } = null!;
    public CanvasGroup Group { get; set; } = null!;

    /// <summary>Whether the commands or the settings are shown.</summary>
    public bool IsOpened { get; private set; }
    public bool IsConsolePanelActive => Panel.Active;

    /// <summary>Whether everything is hidden while the panel is closed, including parts outside the panel such as the
    /// frame rate.</summary>
    public bool HideWhenClosed { get; private set; }

    public void ToggleConsoleComponents()
    {
        if (Panel.Active)
            ShowView(ConsoleView.None);
        Panel.Active = !Panel.Active;
        UI.Focus.Scope = Panel.Active ? Panel : null;
        ApplyTransparency();
    }

    public void ToggleSettings() => Toggle(ConsoleView.Settings);

    public void ToggleCommands() => Toggle(ConsoleView.Commands);

    public void SetHideWhenClosed(bool hide)
    {
        HideWhenClosed = hide;
        ApplyTransparency();
    }

    public void ClearCommands() => SetCommands([]);

    protected override void OnAwake()
    {
        base.OnAwake();
        Hide.Clicked.Subscribe(_ => Close());
    }

    protected override void OnDestroyed()
    {
        if (UI.Focus.Scope == Panel)
            UI.Focus.Scope = null;
    }

    protected override void OnFrame(in FrameTime time)
    {
        var devices = UI.Devices;
        if (devices.WasPressed(Key.Backquote) || Array.Exists(devices.Gamepads, HasPressedHome))
        {
            Open();
            Toggle(devices.IsDown(Key.LeftShift) ? ConsoleView.Settings : ConsoleView.Commands);
        }
        else if (Panel.Active && WantsBack(devices) && !_wasEditing && !Page.TryGoBack())
            Close();

        // The key that ends the editing of a field has already done so when this method runs, so the state of the
        // previous frame is kept.
        _wasEditing = UI.Focus.Selected?.Get<InputField>() is { IsEditing: true, Text.Length: > 0 };
    }

    protected override void OnViewShown(bool isShown) => IsOpened = isShown;

    protected override void Open()
    {
        if (!Panel.Active)
            ToggleConsoleComponents();
    }

    protected override void Close()
    {
        if (Panel.Active)
            ToggleConsoleComponents();
    }

    void Toggle(ConsoleView view)
    {
        var isShown = OpenView(view);
        if (Device.IsMobile)
            return;
        if (!isShown)
            UI.Focus.Select(null);
        else if (Array.Exists(UI.Devices.Gamepads, HasPressedHome))
            UI.Focus.Select(CommandsTab.Object);
        else
            LogPane.Filter.Activate();
    }

    /// <summary>Sets the transparency. An open panel is always visible.</summary>
    void ApplyTransparency() => Group.Alpha = HideWhenClosed && !Panel.Active ? 0 : 1;

    static bool WantsBack(InputDevices devices) =>
        devices.WasPressed(Key.Escape) || Array.Exists(devices.Gamepads, pad => pad.WasPressed(PadButton.East));

    /// <summary>Whether the home button was pressed, the only gamepad button that the game does not use.</summary>
    static bool HasPressedHome(GamepadState pad) => pad.WasPressed(PadButton.Home);
}
