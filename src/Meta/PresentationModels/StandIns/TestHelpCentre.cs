using Pexa.Meta.Platform.Support;
using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>The window of the help centre. The answer is whether the player wants to contact the support.</summary>
public sealed class TestHelpCentreData(string userId) : StandInDialogData<bool>
{
    public override DialogType DialogType => DialogType.TestHelpCentre;
    public string UserId => userId;
}

/// <summary>
/// Replaces the help centre with a window of common questions, from which the player can start a conversation.
/// </summary>
public sealed class TestHelpCentre(IDialogDataQueue dialogs, IToastPublisher toasts, StandInSettings settings)
    : IHelpCentre
{
    readonly ReactiveEvent<(string, IReadOnlyDictionary<string, object>)> _events = new();
    readonly ReactiveEvent<string> _failures = new();
    string _userId = "";

    public IObservable<(string Name, IReadOnlyDictionary<string, object> Data)> Events => _events;
    public IObservable<string> AuthenticationFailures => _failures;

    /// <summary>Does nothing: the stand-in needs no keys, and uses the game's language.</summary>
    public void Install(string appId, string domain, IReadOnlyDictionary<string, object> configuration) { }

    public void SetLanguage(string language) { }

    public void Login(string userId, string userName) => _userId = userId;

    public void ShowFaq(IReadOnlyDictionary<string, object> data)
    {
        if (settings.HelpCentreIsDown)
        {
            _failures.Raise("The stand-in is set to fail.");
            ShowToast("test_help_down");
            return;
        }
        new TestHelpCentreData(_userId)
            .Ask(dialogs)
            .Where(wantsToWrite => wantsToWrite)
            .Subscribe(_ => StartConversation(data));
    }

    void StartConversation(IReadOnlyDictionary<string, object> data)
    {
        _events.Raise((HelpShiftEventsListener.ConversationStart, data));
        ShowToast("test_help_started");
    }

    void ShowToast(string alias) => toasts.Publish(new ToastModel(LabelModel.Alias(alias)));
}
