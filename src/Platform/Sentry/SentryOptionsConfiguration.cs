using Engine.Hosting;
using Kestro.Logs;
using Kestro.Utils;

namespace Pexa.Platform;

/// <summary>Sends error reports to a service that is always available and that also catches exceptions
/// itself.</summary>
public sealed class SentryOptionsConfiguration(
    IObservable<long> playerId,
    Func<string?> world,
    IApplicationEventsHolder holder,
    ICrashReporter reporter
) : ErrorsLogger(playerId, world, holder, reporter)
{
    readonly ICrashReporter _reporter = reporter;
    readonly LogHasher _sent = new();

    /// <summary>Configures the service. Errors of the log are sent by this class, so the service mustn't catch them
    /// too. Each exception that it catches is sent once.</summary>
    public void Configure(IErrorServiceOptions options)
    {
        options.CapturesLogErrors = false;
        options.BeforeSend = report => !report.IsError || IsNew(report.Exception);
    }

    bool IsNew(Exception? exception) => exception != null && _sent.Add(exception.Message, exception.StackTrace);

    protected override void AddFilters(Filters filters) =>
        filters.Add(LogLevel.Exception, new RejectionLogFilter(), Cancelled);

    protected override void Report(string text) => _reporter.LogException(text);
}

/// <summary>Options of a service that catches exceptions itself.</summary>
public interface IErrorServiceOptions
{
    bool CapturesLogErrors { get; set; }

    /// <summary>Decides whether a report is sent.</summary>
    Func<CaughtReport, bool> BeforeSend { get; set; }
}

/// <param name="Level">Log level of the report; null counts as an error.</param>
public sealed record CaughtReport(LogLevel? Level, Exception? Exception)
{
    public bool IsError => Level is null or LogLevel.Error;
}

/// <summary>Filter that rejects all messages.</summary>
public sealed class RejectionLogFilter : IRule
{
    public bool Filtered(string token, string message) => true;
}

public sealed class SentryKeySetter(ICrashReporter reporter) : ICrashlyticsKeySetter
{
    public void SetCustomKey(string key, string value) => reporter.SetCustomKey(key, value);
}

/// <summary>Writes reports to the player's own log, with the player's id and the current keys. Used in builds without a
/// crash reporting service.</summary>
public sealed class LogCrashReporter : ICrashReporter
{
    readonly SortedDictionary<string, string> _keys = new(StringComparer.Ordinal);
    string _user = "nobody";

    public void SetUserId(string id) => _user = id;

    public void SetCustomKey(string key, string value) => _keys[key] = value;

    /// <summary>Logs the report as an info, because an error would be reported in turn.</summary>
    public void LogException(string message) =>
        Log.Info(
            $"Error report of {_user}: {message}{string.Concat(_keys.Select(key => $"\n{key.Key}: {key.Value}"))}"
        );
}
