using System.Reactive.Linq;
using Kestro.Utils;

namespace Pexa.Meta.Installers;

/// <summary>Each error of the log goes to the crash reporter once, with the player's id and the keys of that
/// moment.</summary>
[InstallIn(Contexts.Session)]
sealed class ErrorReportsInstaller : Installer
{
    public override void InstallBindings()
    {
        // The log is one for the whole process, so only the session that owns its files listens.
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
