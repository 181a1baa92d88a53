/*
 * Puts together the servers, the user interface and the GameSession of the full game, and ties
 * them to the host and to the lines of a journey. The constructor builds each part after those it
 * takes as arguments, and starts the session last. The session calls back into Bind for the
 * services that this stage supplies, into Begin to load the first scene, and into ShowProgress
 * while it loads. Dispose takes everything apart again, also when the start fails.
 */
using System.Diagnostics;
using Engine.Entities;
using Engine.Hosting;
using Engine.Injection;
using Engine.UI;
using Kestro.KeyChain;
using Kestro.Libs.IO;
using Pexa.Meta.Configs;
using Pexa.Meta.Installers;
using Pexa.Meta.Platform;
using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.Platform.Localization;
using Pexa.Meta.PresentationModels;
using Pexa.Platform;
using Pexa.Servers;

namespace Pexa.App;

/// <summary>The game as players know it: a session with its loading screen, menus and matches, and the servers that it
/// talks to.</summary>
sealed class MenusStage : IStage
{
    /// <summary>The part of the start that is done when the session begins to be built.</summary>
    const float SessionBegins = 0.3f;

    readonly StageTools _tools;
    readonly UserInterface _ui;
    readonly OwnServers _servers;
    readonly OwnMatchServers _matchServers;
    readonly GameSession _session;
    /// <summary>
    /// One object serves as the match setup of the session, obeys the "match" lines of a journey
    /// and is read by the monkey, so all three speak of the same matches.
    /// </summary>
    readonly PlayedMatches _matches;
    readonly SaveNotices _saveNotices;

    public MenusStage(StageTools tools)
    {
        _tools = tools;
        tools.Progress?.Invoke(0.1f);
        SaveSpace.Require();
        _matches = new PlayedMatches(tools);
        // Both functions read their field only when they are called. The fields are assigned
        // further down, so until then the null checks make the answers null and false.
        _saveNotices = new SaveNotices(() => _session?.Services, () => _servers?.Meta != null);
        _servers = new OwnServers(tools.Options, tools.Content, _saveNotices.Add, _saveNotices.AddDiskFull);
        _matchServers = new OwnMatchServers(tools.Content);
        tools.Progress?.Invoke(0.2f);
        _ui = new UserInterface(tools.Picture, tools.Input, tools.Content);
        tools.Progress?.Invoke(SessionBegins);
        var options = new SessionOptions(_servers.Address, tools.Options.Tester)
        {
            IsLive = tools.IsLive,
            IsServerTrusted = _servers.AreOfSameUser,
        };
        _session = new GameSession(_ui, tools.Sound, options, Bind, Begin, ShowProgress);
        tools.Host.Add(_session);
        tools.Host.Add(_saveNotices);
        tools.Host.Add(_ui);
        // The session has not started yet, so its services are looked up only when the languages
        // are asked for. The handlers of the journey below do the same.
        tools.Proofreading?.Languages = () => _session.Services!.Get<ILocalizationConfigProvider>();
        tools.Journey?.Add("match", _matches.Obey);
        // Each "monkey" line gets a new run, so that its random numbers, counters and remembered
        // steps start afresh.
        tools.Journey?.Add("monkey", line => new MonkeyRun(line, tools, _ui, _session, _servers, _matches).Play());
        tools.Journey?.Add("server", _servers.Obey);
        // "grant" and "order" share one method and differ only in the flag asOrder.
        tools.Journey?.Add("grant", line => JourneyCheats.Grant(_session.Services!, line, asOrder: false));
        tools.Journey?.Add("order", line => JourneyCheats.Grant(_session.Services!, line, asOrder: true));
        tools.Journey?.Add("finish-quests", line => JourneyCheats.FinishQuests(_session.Services!, line));
        tools.Journey?.Add("win-match", _ => JourneyCheats.WinMatch(_session.Services!));
        tools.Journey?.Add("promo", line => JourneyCheats.AddPromo(_session.Services!, (int)line.Number(0)));
        tools.Journey?.Add("stand-in", line => JourneyCheats.SetStandIn(_session.Services!, line));
        tools.Journey?.Add("rule", line => JourneyCheats.ChangeRule(_session.Services!, line));
        tools.Journey?.Add("reminders", line => JourneyChecks.HasReminders(_session.Services!, line));
        tools.Journey?.Add("uploaded", line => _servers.HasArchive(line));
        tools.Journey?.Add("reported", JourneyEvents.AreReported);
        tools.Journey?.Add("run", line => JourneyConsole.TryRun(_session.Services, line));
        tools.Journey?.Add("mate", _servers.ObeyAsMate);
        tools.Journey?.Add(
            "variable",
            line => _session.Services!.Get<IServerVariablesHolder>().SetVariable(line[0], line[1])
        );
        // Passing the last id as the count marks every tutorial as done.
        tools.Journey?.Add("skip-tutorial", _ => SetTutorialsDone(MetaTutorialPremadeConditionsProvider.LastId));
        tools.Journey?.Add("tutorials-done", line => SetTutorialsDone((int)line.Number(0)));
        tools.Journey?.Add("forget-device", _ => ForgetDevice());
        tools.Journey?.Add("sign-out", _ => _session.Services!.Get<IQuorlIdGameService>().logout());
        try
        {
            // The session starts after all handlers have been added. If it throws, the caller gets
            // no stage that it could dispose, so the stage frees its servers and its place in the
            // host itself and passes the error on.
            _session.Start();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    public World World { get; } = new("Menus");
    public string? Result => null;
    public string? Failure => Trouble?.Message;

    /// <summary>The error because of which the game could not be restarted, or null.</summary>
    public Exception? Trouble => _session.Failure;

    /// <summary>
    /// Everything leaves the host before anything is disposed, so that the host no longer steps a
    /// part that is gone. The session is disposed before the user interface and the servers that it
    /// works with.
    /// </summary>
    public void Dispose()
    {
        _tools.Host.Remove(_ui);
        _tools.Host.Remove(_saveNotices);
        _tools.Host.Remove(_session);
        _session.Dispose();
        _saveNotices.Dispose();
        _ui.Dispose();
        _matchServers.Dispose();
        _servers.Dispose();
        World.Dispose();
    }

    /// <summary>
    /// Sets the state of each tutorial, not only of those up to the count. With 3, the ids 1 to 3
    /// become done and the later ones not done; with 0, none is done.
    /// </summary>
    void SetTutorialsDone(int count)
    {
        var progress = _session.Services!.Make<MetaTutorialProgressProvider>();
        for (var id = 1; id <= MetaTutorialPremadeConditionsProvider.LastId; id++)
            progress.SetTutorialState(id, id <= count);
    }

    /// <summary>Deletes what this device has saved, and kills the program before it saves anything again. So the next start
    /// is like that of another machine with the same servers.</summary>
    void ForgetDevice()
    {
        _session.Services!.Get<KeyChainBinding>().DeleteKeyChainData(hard: false);
        FilesUtil.DeleteDirectory(EnginePathsUtil.GameDataCopiesPath);
        FilesUtil.DeleteDirectory(EnginePathsUtil.GameDataPath);
        FilesUtil.DeleteDirectory(Path.Combine(DataFolder.Path, "outside"));
        // Kill ends the process at once, without running Dispose or finally blocks, so no cleanup
        // of the session can write files after the deletion.
        Process.GetCurrentProcess().Kill();
    }

    /// <summary>
    /// Fits the session's own progress into what is left after the first 0.3. A share of 0.5 gives
    /// 0.3 + 0.5 * 0.7 = 0.65, and a share of 1 gives 1.
    /// </summary>
    void ShowProgress(float share) => _tools.Progress?.Invoke(SessionBegins + share * (1 - SessionBegins));

    /// <summary>
    /// The device is chosen while no scene is loaded yet.
    /// </summary>
    void Begin(Container services)
    {
        PlayedMatches.ChooseDevice(_tools, services);
        GameSession.LoadFirstScene(services);
    }

    void Bind(Container services)
    {
        // The space is checked whenever services are bound, and not only when the stage is built.
        SaveSpace.Require();
        _tools.BindPicture(services);
        services.Given<IMatchSetup>(_matches);
        // Only a tester's session is given a way to start match servers.
        if (_tools.Options.Tester)
            services.Given<IMatchServerStarter>(_matchServers);
        // Without a log store, neither the log services nor the cleaner of saved data are bound.
        // With one, the same object answers for both interfaces.
        if (_tools.Logs is not { } logs)
            return;
        services.Given(logs).As<ILoggerFlusher, IPexaLogsContainer>();
        services.Single<PersistentDataCleaner>().AndSelf();
    }
}
