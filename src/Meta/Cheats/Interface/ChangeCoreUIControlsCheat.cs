/*
 * Applies the chosen display state and can store its name in the preferences. The constructor
 * reads it back, so a saved state takes effect as soon as the command is created.
 */
namespace Pexa.Meta.Cheats;

/// <summary>Hides parts of the display in a match. If the choice is saved, it also applies to all later
/// matches.</summary>
[ExecutableCommand("UI/Change UI controls")]
public sealed class ChangeCoreUIControlsCheat : ConsoleCommand
{
    const string StateKey = "change_core_ui_state";

    [Variable("UI State")]
    public CoreUIShowState State;

    [Variable("Save to prefs")]
    public bool save;

    readonly ICoreUIStateProvider _ui;
    readonly ConsoleManager _console;
    readonly PlayerPrefsBase _prefs;

    public ChangeCoreUIControlsCheat(ICoreUIStateProvider ui, ConsoleManager console, PlayerPrefsBase prefs)
    {
        _ui = ui;
        _console = console;
        _prefs = prefs;
        // Text that names no state fails to parse, and the display stays as it is.
        if (Enum.TryParse(prefs.GetString(StateKey), out CoreUIShowState saved))
            ui.SetUIState(saved);
    }

    public override void Execute()
    {
        _ui.SetUIState(State);
        // Any other state leaves the console's setting unchanged.
        if (State is CoreUIShowState.ShowAll or CoreUIShowState.HideDebugUI or CoreUIShowState.HideAll)
            _console.SetHideWhenClosed(State != CoreUIShowState.ShowAll);
        // Running the command without saving also forgets an earlier saved choice.
        if (save)
            _prefs.SetString(StateKey, State.ToString(), saveNow: true);
        else
            _prefs.DeleteKey(StateKey);
    }
}
