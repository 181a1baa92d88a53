using Engine.Hosting;
using Kestro.Logs;
using Kestro.Utils;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Platform;

/// <summary>Turns the errors of the log into events.</summary>
public sealed class ErrorsHandler(IAnalyticsLogger backEnd, IApplicationEventsHolder holder) : LogHandler(backEnd, holder, int.MaxValue, 10)
{
    protected override string GetEventNameByType(LogLevel type) => "CLIENT_ERROR";
}

/// <summary>Reports errors, and whose they are. Requests that the player's own program cancelled are none.</summary>
public sealed class CrashlyticsErrorsLogger(IObservable<long> playerId, Func<string?> world, IFirebaseInitializeStatus status,
    IApplicationEventsHolder holder, ICrashReporter reporter) : IAnalyticsLogger, IDisposable
{
    ErrorsHandler? handler;
    IDisposable? identity;

    public void Initialize()
    {
        var filters = new Filters();
        filters.Add(LogLevel.Error, ContainsExact.Instance, "ClientCanceled");
        handler = new ErrorsHandler(this, holder);
        handler.SetFilters(filters);
        identity = playerId.Subscribe(id =>
        {
            if (id != 0) reporter.SetUserId($"{id}-{world()}");
        });
    }

    /// <summary>That there is nobody to report to is no error: it would be reported in turn, and so on.</summary>
    public void AddLoggerEvent(string etype, JObject eventData, bool sendImmediately)
    {
        var text = eventData.ToString(Formatting.None);
        if (status.FirebaseAvailable.Value) reporter.LogException(text);
        else Log.Info($"Try Crashlytics.LogException{text}, but firebase not available");
    }

    public void Dispose()
    {
        handler?.Dispose();
        identity?.Dispose();
    }
}
