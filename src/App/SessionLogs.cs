using Engine.Content;
using Engine.Hosting;
using Engine.Scenes;
using Kestro.Utils;
using Kestro.WebRequest;
using Pexa.Platform;

namespace Pexa.App;

/// <summary>Writes the log files of a player's run into the data folder, until the host ends.</summary>
static class SessionLogs
{
    public static LogsProvider Start(GameHost host, ContentFolder content)
    {
        var settings = new AuthoredJson().Read<LogSettings>(content, "config/settings/client/logSettings.json");
        var events = LastingStage.Of(host).Create("Application events").Add<ApplicationEventsHolder>();
        host.Add(new SyncContextInitializer());
        new StackTraceSetup(settings).Initialize();
        var version = (string?)AuthoredJson.Tree(content, "config/version.json")["full"];
        var logs = new LogsProvider(
            new PexaEditorLogger(VersionManager.BuildNumber),
            [new(KestroNetworkLog.Instance, flags => flags.network)],
            settings,
            events,
            configVersion: version
        );
        logs.Initialize();
        AppDomain.CurrentDomain.ProcessExit += (_, _) => logs.DisposeLoggers(); // a run that broke off has ended nothing
        return logs;
    }
}
