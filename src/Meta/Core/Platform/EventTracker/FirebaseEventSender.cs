/*
 * Puts each event into a queue and empties it at once if the analytics service is available.
 * Otherwise the first event subscribes to the availability, and OnAvailability sends what has
 * gathered when it turns true. Since events take the same queue either way, they are sent in the
 * order in which they were logged.
 */
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.EventTracker;

public interface IFirebaseEventSender
{
    void LogEvent(string name, IReadOnlyDictionary<string, object>? parameters = null);
}

/// <summary>Sends events to the analytics service. Until the service is available, they are queued.</summary>
public sealed class FirebaseEventSender(IEventSink sink, IFirebaseInitializeStatus status)
    : IFirebaseEventSender,
        IAdRevenueEventTracker,
        IDisposable
{
    const string Tag = "[FirebaseEventSender]";

    readonly Queue<(string Name, IReadOnlyDictionary<string, object> Parameters)> _waiting = [];
    IDisposable? _availability;

    public void LogEvent(string name, IReadOnlyDictionary<string, object>? parameters = null)
    {
        // The sink gets an empty dictionary instead of null.
        _waiting.Enqueue((name, parameters ?? new Dictionary<string, object>()));
        if (status.FirebaseAvailable.Value)
            SendWaiting();
        else if (_availability == null)
        {
            Log.Warning(
                $"{Tag} Firebase hasn't been initialized yet. Events will be stored in a queue and dispatched later."
            );
            // Subscribed once: later events find _availability set and just wait in the queue.
            _availability = status.FirebaseAvailable.Subscribe(OnAvailability);
        }
    }

    public void SendAdRevenue(AdImpressionData impression)
    {
        // The value stays a number here, unlike the formatted text in AdRevenueFields.
        var parameters = new Dictionary<string, object>
        {
            ["ad_platform"] = impression.AdMediationNetworkName.ToString(),
            ["ad_source"] = impression.MonetizationNetwork,
            ["ad_unit_name"] = impression.AdUnitName,
            ["ad_format"] = impression.AdUnit,
            ["currency"] = impression.RevenueCurrency,
            ["value"] = impression.Revenue,
        };
        LogEvent("ad_impression", parameters);
        Log.Info($"{Tag} SendAdRevenue");
    }

    public void Dispose() => _availability?.Dispose();

    void OnAvailability(bool isAvailable)
    {
        // The status may report false first, or true when nothing is waiting.
        if (!isAvailable || _waiting.Count == 0)
            return;
        Log.Info($"{Tag} Firebase is initialized. Start dispatch events from queue");
        SendWaiting();
    }

    void SendWaiting()
    {
        // Each event leaves the queue before it is sent, so it isn't sent again if the sink
        // throws.
        while (_waiting.TryDequeue(out var next))
        {
            Log.Info($"{Tag} eventName: {next.Name}");
            sink.Send(next.Name, next.Parameters);
        }
    }
}
