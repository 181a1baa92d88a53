using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

public interface IUsernameEnterWindowProvider
{
    void ShowInputPopup();
    void SetUsernameProgrammatically(string username);
}

/// <summary>Asks new players for their name. The connection waits for it, so the question can't be cancelled.</summary>
public sealed class UsernameEnterWindowProvider(
    IMediator mediator,
    IDialogDataQueue dialogsQueue,
    IErrorNotifier<string> errorNotifier,
    IUserInfoGlobalModel globalModel
) : BaseUsernameDialogProvider(mediator, dialogsQueue, errorNotifier), IUsernameEnterWindowProvider
{
    bool _isAsking;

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
        globalModel.SetUsername(username);
    }

    protected override ICompleteButtonPresentationModel? CreateCancelButton() => null;
}

/// <summary>Used when the game starts without asking for a name.</summary>
public sealed class DummyUsernameEnterWindowProvider : IUsernameEnterWindowProvider
{
    public void ShowInputPopup() { }

    public void SetUsernameProgrammatically(string username) { }
}
