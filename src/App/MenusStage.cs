using Engine.Entities;
using Engine.Injection;
using Engine.UI;
using Kestro.KeyChain;
using Pexa.Meta.Configs;
using Pexa.Meta.Installers;
using Pexa.Meta.Platform;
using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.Platform.Localization;
using Pexa.Meta.PresentationModels;
using Pexa.Platform;
using Pexa.Servers;

namespace Pexa.App;

/// <summary>The game as players know it: the session with its loading screen, menus and matches, and the servers that it talks to.</summary>
sealed class MenusStage : IStage
{
    readonly StageTools tools;
    readonly UserInterface ui;
    readonly OwnServers servers;
    readonly OwnMatchServers matchServers;
    readonly GameSession session;
    readonly PlayedMatches matches;

    public MenusStage(StageTools tools)
    {
        this.tools = tools;
        matches = new PlayedMatches(tools);
        servers = new OwnServers(tools.Options, tools.Content);
        matchServers = new OwnMatchServers(tools.Content);
        ui = new UserInterface(tools.Picture, tools.Input, tools.Content);
        var options = new SessionOptions(servers.Address, tools.Options.Tester) { IsLive = tools.IsLive };
        session = new GameSession(ui, tools.Sound, options, Bind, Begin);
        tools.Host.Add(session);
        tools.Host.Add(ui);
        tools.Proofreading?.Languages = () => session.Services!.Get<ILocalizationConfigProvider>();
        tools.Journey?.Add("match", matches.Obey);
        tools.Journey?.Add("monkey", line => new MonkeyRun(line, tools, ui, session, servers, matches).Play());
        tools.Journey?.Add("server", servers.Obey);
        tools.Journey?.Add("grant", line => JourneyCheats.Grant(session.Services!, line, asOrder: false));
        tools.Journey?.Add("order", line => JourneyCheats.Grant(session.Services!, line, asOrder: true));
        tools.Journey?.Add("finish-quests", line => JourneyCheats.FinishQuests(session.Services!, line));
        tools.Journey?.Add("win-match", _ => JourneyCheats.WinMatch(session.Services!));
        tools.Journey?.Add("promo", line => JourneyCheats.AddPromo(session.Services!, (int)line.Number(0)));
        tools.Journey?.Add("stand-in", line => JourneyCheats.SetStandIn(session.Services!, line));
        tools.Journey?.Add("rule", line => JourneyCheats.ChangeRule(session.Services!, line));
        tools.Journey?.Add("reminders", line => JourneyChecks.HasReminders(session.Services!, line));
        tools.Journey?.Add("uploaded", line => servers.HasArchive(line));
        tools.Journey?.Add("reported", JourneyEvents.AreReported);
        tools.Journey?.Add("run", line => JourneyConsole.TryRun(session.Services, line));
        tools.Journey?.Add("mate", servers.ObeyAsMate);
        tools.Journey?.Add(
            "variable",
            line => session.Services!.Get<IServerVariablesHolder>().SetVariable(line[0], line[1])
        );
        tools.Journey?.Add("skip-tutorial", _ => SetTutorialsDone(MetaTutorialPremadeConditionsProvider.LastId));
        tools.Journey?.Add("tutorials-done", line => SetTutorialsDone((int)line.Number(0)));
        tools.Journey?.Add("forget-device", _ => ForgetDevice());
        tools.Journey?.Add("sign-out", _ => session.Services!.Get<IQuorlIdGameService>().logout());
        session.Start();
    }

    public World World { get; } = new("Menus");
    public string? Result => null;
    public string? Failure => session.Failure;

    public void Dispose()
    {
        tools.Host.Remove(ui);
        tools.Host.Remove(session);
        session.Dispose();
        ui.Dispose();
        matchServers.Dispose();
        servers.Dispose();
        World.Dispose();
    }

    void SetTutorialsDone(int count)
    {
        var progress = session.Services!.Make<MetaTutorialProgressProvider>();
        for (var id = 1; id <= MetaTutorialPremadeConditionsProvider.LastId; id++)
            progress.SetTutorialState(id, id <= count);
    }

    /// <summary>Follow it with a kill: the next start is that of another machine, before the same servers.</summary>
    void ForgetDevice()
    {
        File.Delete(session.Services!.Get<KeyChainBinding>().KeyChainPath);
        Directory.Delete(PexaPathsUtil.GameDataPath, recursive: true);
    }

    void Begin(Container services)
    {
        PlayedMatches.ChooseDevice(tools, services);
        GameSession.LoadFirstScene(services);
    }

    void Bind(Container services)
    {
        servers.TakeOverIfGone();
        tools.BindPicture(services);
        services.Given<IMatchSetup>(matches);
        if (tools.Options.Tester)
            services.Given<IMatchServerStarter>(matchServers);
        if (tools.Logs is not { } logs)
            return;
        services.Given(logs).As<ILoggerFlusher, IPexaLogsContainer>();
        services.Single<PersistentDataCleaner>().AndSelf();
    }
}
