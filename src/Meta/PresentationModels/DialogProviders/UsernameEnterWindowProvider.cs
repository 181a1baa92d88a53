using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

public interface IUsernameEnterWindowProvider
{
    void ShowInputPopup();
    void SetUsernameProgrammatically(string username);
}

/// <summary>A new player's first name. The connection waits for it, so there is no way round.</summary>
public sealed class UsernameEnterWindowProvider(
    IMediator mediator,
    IDialogDataQueue dialogsQueue,
    IErrorNotifier<string> errorNotifier,
    IUserInfoGlobalModel globalModel
) : BaseUsernameDialogProvider(mediator, dialogsQueue, errorNotifier), IUsernameEnterWindowProvider
{
    bool _isAsking;

    /// <summary>A connection that breaks and is made anew asks again; the question that is open answers that too.</summary>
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

/// <summary>For a start that is to ask for no name.</summary>
public sealed class DummyUsernameEnterWindowProvider : IUsernameEnterWindowProvider
{
    public void ShowInputPopup() { }

    public void SetUsernameProgrammatically(string username) { }
}
