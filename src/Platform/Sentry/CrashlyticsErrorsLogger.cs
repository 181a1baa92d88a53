using Engine.Hosting;
using Kestro.Utils;

namespace Pexa.Platform;

/// <summary>Reports to a service that may take a while to be ready.</summary>
public sealed class CrashlyticsErrorsLogger(
    IObservable<long> playerId,
    Func<string?> world,
    IFirebaseInitializeStatus status,
    IApplicationEventsHolder holder,
    ICrashReporter reporter
) : ErrorsLogger(playerId, world, holder, reporter)
{
    readonly ICrashReporter _reporter = reporter;

    /// <summary>That there is nobody to report to is no error: it would be reported in turn, and so on.</summary>
    protected override void Report(string text)
    {
        if (status.FirebaseAvailable.Value)
            _reporter.LogException(text);
        else
            Log.Info($"Try Crashlytics.LogException{text}, but firebase not available");
    }
}
