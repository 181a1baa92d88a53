using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

public interface IUsernameEnterWindowProvider
{
    void ShowInputPopup();
    void SetUsernameProgrammatically(string username);
}

/// <summary>The name that a new player has typed, until the server has created the player. It outlasts restarts, as the
/// game restarts when the connection is lost.</summary>
public sealed class TypedName
{
    public string Text { get; set; } = "";
}

/// <summary>Asks new players for their name. The connection waits for it, so the question can't be cancelled.</summary>
public sealed class UsernameEnterWindowProvider(
    IMediator mediator,
    IDialogDataQueue dialogsQueue,
    IErrorNotifier<string> errorNotifier,
    IUserInfoGlobalModel globalModel,
    IInputDeviceDetector devices,
    TypedName typed
) : BaseUsernameDialogProvider(mediator, dialogsQueue, errorNotifier), IUsernameEnterWindowProvider
{
    bool _isAsking;

    /// <summary>A gamepad can't type, so it gets a name that only has to be confirmed.</summary>
    protected override string InitialName =>
        typed.Text == "" && devices.CurrentDeviceType.Value.IsGamepad()
            ? FormattableString.Invariant($"Player {Random.Shared.Next(1000, 10000)}")
            : typed.Text;

    /// <summary>Asks for the name. Does nothing while the question is open, since a connection
    /// that is established again asks again.</summary>
    public void ShowInputPopup()
    {
        if (_isAsking)
            return;
        _isAsking = true;
        ShowEnterNameDialog();
    }

    public void SetUsernameProgrammatically(string username) => globalModel.SetUsername(username);

    protected override void Apply(string username)
    {
        _isAsking = false;
        typed.Text = username;
        globalModel.SetUsername(username);
    }

    protected override void OnClosed(string text)
    {
        // The server may have created the player before the box has closed.
        if (_isAsking)
            typed.Text = text;
    }

    protected override ICompleteButtonPresentationModel? CreateCancelButton() => null;
}

/// <summary>Used when the game starts without asking for a name.</summary>
public sealed class DummyUsernameEnterWindowProvider : IUsernameEnterWindowProvider
{
    public void ShowInputPopup() { }

    public void SetUsernameProgrammatically(string username) { }
}
