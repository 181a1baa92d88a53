using System.Reactive.Disposables;
using Kestro.ConfigVersioning;
using Kestro.UniqueID;
using Pexa.Meta.State;

namespace Pexa.Meta.Installers;

/// <summary>Binds the services that send logs and measurements to the developers.</summary>
[InstallIn(Contexts.Session)]
sealed class DiagnosticsInstaller(SessionOptions options) : Installer
{
    public override void InstallBindings()
    {
        Container.Single(MakeCollector).AsInterfaces();
        Container.Single(MakeNames).AsInterfaces();
        Container.Single<IUploadConfig>(c => c.Get<IAppSettings<LogsUploadConfig>>().Settings);
        Container.Single<UserDataSender>();
        Container.Single<RoundTechMetricAnalyticsDataHandler>();
        Container.Single(StampLogs).As<IDisposable>().Eager();
        if (options.IsDevelopment)
            Container.Single<GetServerLogFileHandler>().AndSelf().Eager();
    }

    /// <summary>Lets the log files use the server's time. They outlast the session, so the clock is removed when the
    /// result is disposed. The clock is asked strictly, because it would log a warning otherwise.</summary>
    static IDisposable StampLogs(Container services)
    {
        var clock = services.Get<IServerTimeProvider>();
        return services.TryGet<IPexaLogsContainer>()?.UseServerTime(Now) ?? Disposable.Empty;

        DateTime Now() =>
            clock.getCurrentServerTime(strict: true) is { } time
                ? DateTime.UnixEpoch.AddMilliseconds(time.Value)
                : DateTime.UtcNow;
    }

    static DefaultZipDataCollector MakeCollector(Container services) =>
        new(
            new PexaExtraZipEntriesWriter(services.Get<IGuidContainer>(), services.Get<SystemID>().GetID),
            services.TryGet<ILoggerFlusher>(),
            VersionManager.BuildVersion,
            PexaPathsUtil.GameDataPath,
            [
                PexaPathsUtil.GameDataCombine("Configs", "archive.bytes"),
                PexaPathsUtil.GameDataCombine("Resources", "Bundles"),
            ]
        );

    static UserDataArchiveNameProvider MakeNames(Container services) =>
        new(
            () => services.Get<IReadonlyWorldContainer>().World,
            services.Get<IAppSettings<ConfigVersion>>().Settings.Full,
            VersionManager.BuildVersion,
            () => services.Get<PlayerState>().State.PlayerId,
            services.Get<SystemID>().GetID
        );
}
