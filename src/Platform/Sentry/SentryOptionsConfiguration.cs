using Engine.Hosting;
using Kestro.Logs;
using Kestro.Utils;

namespace Pexa.Platform;

/// <summary>Reports to a service that is always there and sees exceptions by itself.</summary>
public sealed class SentryOptionsConfiguration(
    IObservable<long> playerId,
    Func<string?> world,
    IApplicationEventsHolder holder,
    ICrashReporter reporter
) : ErrorsLogger(playerId, world, holder, reporter)
{
    readonly ICrashReporter _reporter = reporter;
    readonly LogHasher _sent = new();

    /// <summary>The log's errors come from here, each once. What the service catches by itself is sent once
    /// too.</summary>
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

/// <summary>What a service asks before it starts to watch the program by itself.</summary>
public interface IErrorServiceOptions
{
    bool CapturesLogErrors { get; set; }

    /// <summary>Whether a report is sent.</summary>
    Func<CaughtReport, bool> BeforeSend { get; set; }
}

/// <param name="Level">One without a level counts as an error.</param>
public sealed record CaughtReport(LogLevel? Level, Exception? Exception)
{
    public bool IsError => Level is null or LogLevel.Error;
}

/// <summary>Lets nothing through.</summary>
public sealed class RejectionLogFilter : IRule
{
    public bool Filtered(string token, string message) => true;
}

public sealed class SentryKeySetter(ICrashReporter reporter) : ICrashlyticsKeySetter
{
    public void SetCustomKey(string key, string value) => reporter.SetCustomKey(key, value);
}

/// <summary>The service of a build that has no other: reports stay in the player's own log, each with whose it is and
/// the keys of that moment.</summary>
public sealed class LogCrashReporter : ICrashReporter
{
    readonly SortedDictionary<string, string> _keys = new(StringComparer.Ordinal);
    string _user = "nobody";

    public void SetUserId(string id) => _user = id;

    public void SetCustomKey(string key, string value) => _keys[key] = value;

    /// <summary>Not as an error, which would be reported in turn.</summary>
    public void LogException(string message) =>
        Log.Info(
            $"Error report of {_user}: {message}{string.Concat(_keys.Select(key => $"\n{key.Key}: {key.Value}"))}"
        );
}
