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
    readonly ICrashReporter reporter = reporter;

    protected override void AddFilters(Filters filters) =>
        filters.Add(LogLevel.Exception, new RejectionLogFilter(), Cancelled);

    protected override void Report(string text) => reporter.LogException(text);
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

/// <summary>The service of a build that has no other: reports stay in the player's own log, each with whose it is and the keys of that moment.</summary>
public sealed class LogCrashReporter : ICrashReporter
{
    readonly SortedDictionary<string, string> keys = new(StringComparer.Ordinal);
    string user = "nobody";

    public void SetUserId(string id) => user = id;

    public void SetCustomKey(string key, string value) => keys[key] = value;

    /// <summary>Not as an error, which would be reported in turn.</summary>
    public void LogException(string message) =>
        Log.Info($"Error report of {user}: {message}{string.Concat(keys.Select(key => $"\n{key.Key}: {key.Value}"))}");
}
