using System.Reactive.Linq;
using Engine.Content;
using Engine.Entities;
using Engine.Injection;
using Engine.Reactive;
using Engine.Scenes;
using Engine.UI;
using Pexa.Client;
using Pexa.Client.Bootstrap;
using Pexa.Common.Match;
using Pexa.Meta.Configs;
using Pexa.Meta.Installers;
using Pexa.Meta.Platform.Audio;
using Pexa.Meta.Platform.Localization;
using Pexa.Meta.PresentationModels;

namespace Pexa.App;

/// <summary>Shows matches with their HUD, but without menus, login or rewards. After a solo match comes the next one.
/// Leaving a match, or the end of a match on a server, ends the program.</summary>
sealed class ShownMatchStage : IStage
{
    readonly StageTools _tools;
    readonly UserInterface _ui;
    readonly GameSession _session;
    readonly MatchChoice _choice;
    readonly PlayedMatches _matches;
    string? _failure;

    public ShownMatchStage(StageTools tools)
    {
        _tools = tools;
        _choice = new MatchChoice(tools);
        _matches = new PlayedMatches(tools);
        tools.Journey?.Add("match", _matches.Obey);
        _ui = new UserInterface(tools.Picture, tools.Input, tools.Content);
        var options = new SessionOptions(IsTester: tools.Options.Tester) { SkipsMeta = true, IsLive = tools.IsLive };
        _session = new GameSession(_ui, tools.Sound, options, Bind, Begin);
        tools.Journey?.Add("run", line => JourneyConsole.TryRun(_session.Services, line));
        tools.Host.Add(_session);
        tools.Host.Add(_ui);
        tools.Proofreading?.Languages = () => _session.Services!.Get<ILocalizationConfigProvider>();
        _session.Start();
    }

    public World World => _choice.Match?.World ?? new World("Loading");
    public string? Result => null;
    public string? Failure => _failure ?? _session.Failure?.Message;

    public void Dispose()
    {
        _tools.Host.Remove(_ui);
        _tools.Host.Remove(_session);
        _session.Dispose();
        _choice.Dispose();
        _ui.Dispose();
    }

    void Bind(Container services)
    {
        _tools.BindPicture(services);
        services.Given<IMatchSetup>(_choice);
        services.Given<IMatchSetup>(_matches);
        LeadTo<MetaSceneLoader.Data>(Quit);
        LeadTo<DebugMatchmakingSceneLoader.Data>(() => GoOn(services));

        void LeadTo<TScene>(Action instead) =>
            services.Given<ISceneLoader<TScene>>(new Detour<TScene>(instead)).Preferred();
    }

    void Begin(Container services)
    {
        services.Get<AudioReadyProvider>().Enable();
        services.Get<IPreloaderProvider>().ShowBasicPreloader();
        PlayedMatches.ChooseDevice(_tools, services);
        var reading = services.Get<MatchContentSource>().Read();
        Streams.EveryFrame.FirstAsync(_ => reading.IsCompleted).Subscribe(_ => Play(services));
    }

    void Play(Container services)
    {
        try
        {
            ClientEntryPoint.LaunchOptions = _choice.Next(services.Get<MatchContentSource>().Get());
            services.Get<ISceneLoader<CoreSceneLoader.Data>>().Load(new(ShowPreloader: true));
        }
        catch (ContentException error)
        {
            _failure = error.Message;
        }
    }

    void GoOn(Container services)
    {
        if (_choice.Link == null)
            Play(services);
        else
            Quit();
    }

    void Quit() => _tools.Host.App.WantsToQuit = true;

    /// <summary>Takes the place of a scene that needs a login.</summary>
    sealed class Detour<TScene>(Action instead) : ISceneLoader<TScene>
    {
        public LoadedScene? Scene => null;

        public void Load(TScene data) => instead();
    }
}
