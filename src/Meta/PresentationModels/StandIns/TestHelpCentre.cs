using Pexa.Meta.Platform.Support;
using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>Its answer is whether the player wants to write to the support.</summary>
public sealed class TestHelpCentreData(string userId) : StandInDialogData<bool>
{
    public override DialogType DialogType => DialogType.TestHelpCentre;
    public string UserId => userId;
}

/// <summary>Stands in for a help centre: a panel with a few answers, from which a conversation can be started.</summary>
public sealed class TestHelpCentre(IDialogDataQueue dialogs, IToastPublisher toasts, StandInSettings settings)
    : IHelpCentre
{
    readonly ReactiveEvent<(string, IReadOnlyDictionary<string, object>)> _events = new();
    readonly ReactiveEvent<string> _failures = new();
    string _userId = "";

    public IObservable<(string Name, IReadOnlyDictionary<string, object> Data)> Events => _events;
    public IObservable<string> AuthenticationFailures => _failures;

    /// <summary>It needs no keys, and its panel speaks the game's language by itself.</summary>
    public void Install(string appId, string domain, IReadOnlyDictionary<string, object> configuration) { }

    public void SetLanguage(string language) { }

    public void Login(string userId, string userName) => _userId = userId;

    public void ShowFaq(IReadOnlyDictionary<string, object> data)
    {
        if (settings.HelpCentreIsDown)
        {
            _failures.Raise("The stand-in is set to fail.");
            Tell("test_help_down");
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
        Tell("test_help_started");
    }

    void Tell(string alias) => toasts.Publish(new ToastModel(LabelModel.Alias(alias)));
}
