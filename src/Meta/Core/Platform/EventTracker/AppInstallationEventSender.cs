/*
 * Subscribes to the attribution messages at Initialize and sends an "install" event for a message
 * of a first launch, with the fields that Describe collects. A message of a later launch ends the
 * subscription, as there is no install to report then.
 */
using System.Globalization;

namespace Pexa.Meta.Platform.EventTracker;

/// <summary>Reports to analytics, at the first launch, where the player came from.</summary>
public sealed class AppInstallationEventSender(IAppsflyerConversionDataReceiver receiver, IFirebaseEventSender sender)
    : IInitializable,
        IDisposable
{
    /// <summary>
    /// Dispose can run inside Subscribe, if a message arrives at once; a SerialDisposable then also
    /// disposes the subscription that is assigned afterwards.
    /// </summary>
    readonly SerialDisposable _messages = new();

    public void Initialize() => _messages.Disposable = receiver.ConversionData.Subscribe(OnMessage);

    public void Dispose() => _messages.Dispose();

    void OnMessage(IAfConversionMessage message)
    {
        // The message parses its values when they are read, so a malformed one can throw in here;
        // it is logged, and no event is sent.
        try
        {
            Log.Info($"[AppsFlyer] IsFirstLaunch: {message.IsFirstLaunch};IsOrganic: {message.IsOrganic};");
            if (message.IsFirstLaunch)
                sender.LogEvent("install", Describe(message));
            else
                Dispose();
        }
        catch (Exception error)
        {
            Log.Error($"[AppInstallationEventSender] Couldn't sent install event: {error}");
        }
    }

    static Dictionary<string, object> Describe(IAfConversionMessage message)
    {
        var install = new Dictionary<string, object>
        {
            ["install_time"] = message.InstallTime.ToString(CultureInfo.InvariantCulture),
        };
        // Organic installs get a fixed media source and campaign, and no click_time or
        // install_type.
        if (message.IsOrganic)
        {
            install[AfConversionMessage.MediaSourceKey] = AfConversionMessage.Organic;
            install["campaign"] = AfConversionMessage.Organic;
            return install;
        }
        var clickTime = message.ClickTime?.ToString(CultureInfo.InvariantCulture) ?? "";
        Log.Info(
            $"[AppsFlyer] InstallTime: {install["install_time"]}; ClickTime: {clickTime}; MediaSource: {message.MediaSource}; Campaign: {message.Campaign}; InstallType: {message.Status}"
        );
        install["click_time"] = clickTime;
        install[AfConversionMessage.MediaSourceKey] = message.MediaSource ?? "";
        install["campaign"] = message.Campaign ?? "";
        install["install_type"] = message.Status ?? "";
        return install;
    }
}
