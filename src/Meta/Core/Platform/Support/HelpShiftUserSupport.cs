/*
 * Opens the FAQ of the help centre and reacts to what the player does there. The first ShowFaq
 * installs the help centre, sets its language, subscribes to its events and logs the player in;
 * later calls only show the page. Event names go through HelpShiftEventsListener, which picks out
 * the start of a conversation and raises an event, and that has the player's logs collected and
 * sent. Dispose detaches the language handler and both subscriptions.
 */
using Kestro.Localization;
using Kestro.QuibGF.State.Container;
using Pexa.Meta.State;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Support;

/// <summary>The help centre within the game. It is set up when it is first shown. If the player writes to the support,
/// their logs are sent too.</summary>
public sealed class HelpShiftUserSupport(
    IHelpCentre helpCentre,
    IAppSettings<UserSupportSettings> settings,
    IReadOnlyStateContainer<Player> player,
    HelpShiftMetaDataFactory metaData,
    IUserDataSender userDataSender,
    ILocalizationProvider localization
) : IUserSupport, IDisposable
{
    const long NoPlayer = -1;

    static readonly Dictionary<string, object> Configuration = new()
    {
        ["enableLogging"] = false,
        ["enableInAppNotification"] = true,
        ["screenOrientation"] = -1,
    };

    readonly CompositeDisposable _compositeDisposable = [];
    bool _initialized;

    public void ShowFaq()
    {
        if (!_initialized)
            Initialize();
        // The metadata is built anew for each call, so it has the payment sum and the world of
        // this moment, not those of the set-up.
        helpCentre.ShowFaq(new Dictionary<string, object> { ["customMetadata"] = metaData.Create() });
    }

    public void Dispose()
    {
        // Removing a handler that was never added does nothing, so this also works if the help
        // centre was never shown.
        localization.LanguageSwitched -= SwitchLanguage;
        _compositeDisposable.Dispose();
    }

    void Initialize()
    {
        Log.Info("[HelpShift] Initialization.");
        helpCentre.Install(settings.Settings.AppId, settings.Settings.domainName, Configuration);
        // Called directly once, because the event only reports switches that happen after the
        // handler is attached.
        SwitchLanguage();
        localization.LanguageSwitched += SwitchLanguage;

        var listener = new HelpShiftEventsListener();
        listener.OnConversationStarted += SendUserData;
        _compositeDisposable.Add(helpCentre.Events.Subscribe(helpEvent => listener.HandleEvent(helpEvent.Name)));
        _compositeDisposable.Add(helpCentre.AuthenticationFailures.Subscribe(HelpShiftEventsListener.HandleFailure));

        if (player.State.PlayerId != NoPlayer)
            Login();
        // Set only at the end, so if a step above throws, the next ShowFaq starts the set-up
        // again.
        _initialized = true;
        Log.Info("[HelpShift] initialized.");
    }

    void SwitchLanguage()
    {
        // If there are no settings, or the lookup for the current language gives null, the help
        // centre keeps the language that it had.
        if (localization.CurrentLocalizationSettings?.GetValueOrDefault(localization.Language) is not { } language)
            return;
        Log.Info($"[HelpShift] SwitchLanguage {language.helpdeskCode}");
        helpCentre.SetLanguage(language.helpdeskCode);
    }

    void Login()
    {
        var id = $"{player.State.PlayerId}";
        var name = player.State.GetDisplayName();
        helpCentre.Login(id, name);
        Log.Info($"[HelpShift] user login ID = ${id} Name = ${name} EMail = $");
    }

    void SendUserData()
    {
        Log.Info("[HelpShift] Send user data");
        userDataSender.CollectAndSendUserData(UserSupportSettings.LOG_PREFIX, null, null);
    }
}

public sealed class HelpShiftEventsListener
{
    public const string ConversationStart = "conversationStart";

    public event Action? OnConversationStarted;

    public static void HandleFailure(string reason) =>
        Log.Error($"[HelpShift] Authentication failed for user: {reason}");

    public void HandleEvent(string name)
    {
        // The name must match exactly, including upper and lower case; other events are ignored.
        if (name != ConversationStart)
            return;
        Log.Info("[HelpShift] New conversation started");
        OnConversationStarted.InvokeSafe();
    }
}

/// <summary>Is used on platforms that have no help centre.</summary>
public sealed class DummyUserSupport : IUserSupport
{
    public void ShowFaq() => Log.Error("Platform not supported");
}
