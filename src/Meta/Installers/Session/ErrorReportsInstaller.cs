using System.Reactive.Linq;
using Kestro.Utils;

namespace Pexa.Meta.Installers;

/// <summary>Binds the reporting of errors. Each error in the log is sent to the crash reporter once, with the player's
/// id and the current keys.</summary>
[InstallIn(Contexts.Session)]
sealed class ErrorReportsInstaller : Installer
{
    public override void InstallBindings()
    {
        // All sessions of a process share the log, so only the session that owns the log files reports its errors.
        if (Container.Has(typeof(IPexaLogsContainer)))
            Container.Single(StartReporting).As<IDisposable>().Eager();
    }

    static ErrorsLogger StartReporting(Container services)
    {
        var world = services.Get<IReadonlyWorldContainer>();
        var players = services.Get<PexaNetworkChainObserver>().PlayerReceived;
        var logger = new SentryOptionsConfiguration(
            players.Select(player => player.PrimaryPlayer?.PlayerId ?? 0),
            () => world.World,
            services.Get<IApplicationEventsHolder>(),
            services.Get<ICrashReporter>()
        );
        logger.Initialize();
        return logger;
    }
}
