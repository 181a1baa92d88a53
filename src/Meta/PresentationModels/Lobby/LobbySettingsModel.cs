/*
 * Runs the lobby's corner menu: four buttons, one shared selection, and the action behind each
 * entry. Initialize wires each button so that its click leads to Click, its hover writes the
 * selection, and the selection sets its highlight. The key methods write the same selection, so
 * mouse and keys cannot highlight two entries at once. Initialize must run first, since the list
 * that the keys walk through is empty before it.
 */
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Platform.Support;

namespace Pexa.Meta.PresentationModels;

public enum LobbySettingsSection
{
    Settings,
    Help,
    Exit,
    Profile,
}

/// <summary>The menu in the corner of the top bar. At most one entry is highlighted, by the mouse or by keys.</summary>
public interface ILobbySettingsModel
{
    void Click(LobbySettingsSection section);
    IMenuSettingsButtonModel ProfileButton { get; }
    IMenuSettingsButtonModel SettingsButton { get; }
    IMenuSettingsButtonModel HelpButton { get; }
    IMenuSettingsButtonModel ExitButton { get; }
    void SelectNext();
    void SelectPrev();
    void SelectFirst();

    /// <summary>Emits before a clicked entry takes effect.</summary>
    IObservable<Unit> OnHide { get; }
}

/// <param name="userSupport">Null hides the entry for help.</param>
public sealed class LobbySettingsModel(
    IMetaNavigator navigator,
    IApplicationDialogProvider applicationDialogs,
    IUserSupport? userSupport = null
) : ILobbySettingsModel, IInitializable, IDisposable
{
    readonly CompositeDisposable _disposable = [];
    /// <summary>
    /// The single source of the highlight. Null means that no entry is highlighted.
    /// </summary>
    readonly ReactiveProperty<IMenuSettingsButtonModel?> _selected = new();
    readonly ReactiveEvent<Unit> _onHide = new();
    readonly List<IMenuSettingsButtonModel> _buttons = [];

    public IMenuSettingsButtonModel ProfileButton { get; } = new MenuSettingsButtonModel();
    public IMenuSettingsButtonModel SettingsButton { get; } = new MenuSettingsButtonModel();
    public IMenuSettingsButtonModel HelpButton { get; } = new MenuSettingsButtonModel();
    public IMenuSettingsButtonModel ExitButton { get; } = new MenuSettingsButtonModel();
    public IObservable<Unit> OnHide => _onHide;

    public void Initialize()
    {
        // The order of these calls is the order in which the keys move through the entries.
        Add(ProfileButton, LobbySettingsSection.Profile);
        Add(SettingsButton, LobbySettingsSection.Settings);
        Add(HelpButton, LobbySettingsSection.Help);
        Add(ExitButton, LobbySettingsSection.Exit);
        HelpButton.SetHiddenState(userSupport == null);
        // Keys skip a hidden entry, so Exit cannot be reached by them until its hidden state is
        // set to false.
        ExitButton.SetHiddenState(true);
    }

    public void Click(LobbySettingsSection section)
    {
        _onHide.Raise();
        if (section == LobbySettingsSection.Settings)
            navigator.ChangeModule(ModuleName.Settings);
        else if (section == LobbySettingsSection.Profile)
            navigator.ChangeModule(ModuleName.Profile);
        else if (section == LobbySettingsSection.Help)
            userSupport?.ShowFaq();
        else if (section == LobbySettingsSection.Exit)
            applicationDialogs.ShowExitGamePopup();
    }

    public void SelectNext() => Move(1);

    public void SelectPrev() => Move(-1);

    /// <summary>
    /// Find returns null if all entries are hidden, which clears the selection.
    /// </summary>
    public void SelectFirst() => _selected.Value = _buttons.Find(button => !button.IsHidden.Value);

    public void Dispose()
    {
        _disposable.Dispose();
        _selected.Dispose();
    }

    void Add(IMenuSettingsButtonModel button, LobbySettingsSection section)
    {
        _buttons.Add(button);
        _disposable.Add(button.OnClickObservable.Subscribe(_ => Click(section)));
        // A button that loses the mouse clears the selection only if it still holds it. If the
        // mouse enters B before A reports its exit, A's late false is dropped and B stays
        // selected.
        _disposable.Add(
            button
                .OnHover.Where(isOver => isOver || _selected.Value == button)
                .Subscribe(isOver => _selected.Value = isOver ? button : null)
        );
        _disposable.Add(_selected.Subscribe(selected => button.SetHighlightState(selected == button)));
        // Added after the button's subscriptions, so that they are disposed before the button
        // itself.
        _disposable.Add((IDisposable)button);
    }

    void Move(int step)
    {
        var shown = _buttons.FindAll(button => !button.IsHidden.Value);
        // Gives -1 if nothing is selected or the selected entry has been hidden since; the move
        // then starts at the first shown entry.
        var index = shown.IndexOf(_selected.Value!);
        if (index < 0)
            SelectFirst();
        else
            _selected.Value = shown[(index + step + shown.Count) % shown.Count];
    }
}
