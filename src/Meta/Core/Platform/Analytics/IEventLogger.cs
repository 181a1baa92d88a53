using Newtonsoft.Json.Linq;

namespace Pexa.Meta.Platform.Analytics;

/// <summary>Collects analytics events for the server.</summary>
public interface IEventLogger
{
    /// <summary>Gives each new event before it is stored, so that subscribers can add fields.</summary>
    IObservable<JObject> OnBuildAnalyticsLog { get; }
    void AddLoggerEvent(string etype, object eventData);
}
