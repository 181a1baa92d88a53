using Engine.Hosting;
using Kestro.Utils;

namespace Pexa.Platform;

/// <summary>Sends error reports to a service that may need time to become available.</summary>
public sealed class CrashlyticsErrorsLogger(
    IObservable<long> playerId,
    Func<string?> world,
    IFirebaseInitializeStatus status,
    IApplicationEventsHolder holder,
    ICrashReporter reporter
) : ErrorsLogger(playerId, world, holder, reporter)
{
    readonly ICrashReporter _reporter = reporter;

    /// <summary>Sends a report if the service is available. Otherwise only an info is logged, because an error would
    /// cause a further report, and so on.</summary>
    protected override void Report(string text)
    {
        if (status.FirebaseAvailable.Value)
            _reporter.LogException(text);
        else
            Log.Info($"Try Crashlytics.LogException{text}, but firebase not available");
    }
}
