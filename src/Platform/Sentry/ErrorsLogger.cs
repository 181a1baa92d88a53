/*
 * Turns errors of the log into reports. Initialize gives this logger to an ErrorsHandler as its
 * back end; events that reach AddLoggerEvent become JSON text and go to Report, which subclasses
 * implement. It also keeps the reporter's user id current until Dispose.
 */
using Engine.Hosting;
using Kestro.Logs;
using Kestro.Utils;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Platform;

/// <summary>Converts errors of the log into analytics events.</summary>
public sealed class ErrorsHandler(IAnalyticsLogger backEnd, IApplicationEventsHolder holder)
    : LogHandler(backEnd, holder, int.MaxValue, 10)
{
    protected override string GetEventNameByType(LogLevel type) => "CLIENT_ERROR";
}

/// <summary>Base of loggers that report errors together with the player's id. Requests that the client has cancelled
/// itself aren't reported.</summary>
public abstract class ErrorsLogger(
    IObservable<long> playerId,
    Func<string?> world,
    IApplicationEventsHolder holder,
    ICrashReporter reporter
) : IAnalyticsLogger, IDisposable
{
    protected const string Cancelled = "ClientCanceled";

    ErrorsHandler? _handler;
    IDisposable? _identity;

    public void Initialize()
    {
        var filters = new Filters();
        filters.Add(LogLevel.Error, ContainsExact.Instance, Cancelled);
        // Subclasses add to the same filters, and this must happen before the handler gets them.
        AddFilters(filters);
        _handler = new ErrorsHandler(this, holder);
        _handler.SetFilters(filters);
        _identity = playerId.Subscribe(id =>
        {
            // Id 0 sets no user. The world is read when an id arrives: 42 in "eu" gives "42-eu",
            // and a later change of world alone isn't noticed.
            if (id != 0)
                reporter.SetUserId($"{id}-{world()}");
        });
    }

    protected virtual void AddFilters(Filters filters) { }

    protected abstract void Report(string text);

    public void AddLoggerEvent(string etype, JObject eventData, bool sendImmediately) =>
        Report(eventData.ToString(Formatting.None));

    public void Dispose()
    {
        _handler?.Dispose();
        _identity?.Dispose();
        GC.SuppressFinalize(this);
    }
}
