using Newtonsoft.Json.Linq;

namespace Pexa.Meta.Platform.Analytics;

/// <summary>Collects the events of analytics for the server.</summary>
public interface IEventLogger
{
    /// <summary>Each new event before it is stored; subscribers may add fields.</summary>
    IObservable<JObject> OnBuildAnalyticsLog { get; }
    void AddLoggerEvent(string etype, object eventData);
}
