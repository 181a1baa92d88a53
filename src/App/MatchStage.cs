using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;
using Pexa.App.Hud;
using Pexa.Client;
using Pexa.Client.Bootstrap;
using Pexa.Client.Camera;
using Pexa.Client.Input;
using Pexa.Client.Quality;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Hosted;
using Pexa.Local;

namespace Pexa.App;

/// <summary>Matches without the menus, steered by whoever sits here. Escape lets go of the mouse, a click takes it again. On a screen one
/// solo match follows the other; otherwise there is a single match and its result.</summary>
sealed class MatchStage : IStage, IFrameStep
{
    /// <summary>Seconds for which the winner is celebrated before the next match.</summary>
    const float Celebration = 4.5f;

    readonly StageTools tools;
    readonly PexaInputControls controls;
    readonly SceneStage scene;
    readonly UserInterface? ui;
    readonly Curtain curtain;
    readonly RenderScene cover;
    readonly string wanted;
    MatchContent? content;
    string[] levels = [];
    readonly Overlays overlays;
    MatchLink? link;
    ClientMatch? match;
    MatchHud? hud;
    Emojis? emojis;
    Task<MatchContent>? reading;
    int played;
    float celebrated;
    bool hasMouse = true;

    /// <param name="level">A level or map, to be played again and again; empty for all in turn.</param>
    public MatchStage(StageTools tools, string level)
    {
        this.tools = tools;
        wanted = level;
        controls = new PexaInputControls(tools.Input);
        controls.Enable();
        scene = new SceneStage(tools.Picture);
        if (tools.HasScreen)
            ui = new UserInterface(tools.Picture, tools.Input, tools.Content);
        curtain = new Curtain(tools.Picture.Overlay);
        cover = new RenderScene { Overlay = tools.Picture.Overlay };
        overlays = new Overlays(this);
        tools.Host.Add(this);
        if (tools.IsLive)
            reading = Task.Run(ReadContent);
        else
            Begin(ReadContent());
    }

    public World World => match!.World;

    /// <summary>On a screen the player reads what ended a match, and goes on to the next. What was thrown while the content was
    /// read is thrown here.</summary>
    public string? Failure
    {
        get
        {
            if (reading is { IsFaulted: true })
                reading.GetAwaiter().GetResult();
            return tools.HasScreen ? null : match?.Failure;
        }
    }

    public string? Result =>
        tools.HasScreen || match is not { IsOver: true } || link is { AreOthersDone: false } ? null : match.Result;

    public void AddFigures(Dictionary<string, object> figures) => link?.AddFigures(match!, figures);

    /// <summary>What the curtain hides need not be drawn.</summary>
    public RenderScene? Cover => tools.IsLive && curtain.HidesAll ? cover : null;

    /// <summary>Only parses files, so it can run on a worker thread while the curtain moves.</summary>
    MatchContent ReadContent()
    {
        var read = new MatchContent(tools.Content);
        if (wanted.Length > 0)
            read.Levels.Table.Find(new LevelName { Value = wanted });
        return read;
    }

    void Begin(MatchContent read)
    {
        content = read;
        if (levels.Length == 0)
            levels =
                wanted.Length > 0 || !tools.HasScreen
                    ? [wanted]
                    :
                    [
                        .. content
                            .Levels.Table.Levels.Values.Where(one => one is { IsHidden: false, TeamSize: 1 })
                            .OrderBy(one => one.LevelStageIndex)
                            .Select(one => one.Name.Text),
                    ];
        CoreMatchScene.Build(scene, controls);
        if (tools.Options is { Tester: true, IsNetworked: true })
            CoreMatchScene.AddDiagnostics(scene);
        if (tools.Options.Touch)
            CoreMatchScene.AddTouchControls(scene, controls);
        var seed = tools.Options.Seed + (uint)played;
        if (tools.HasScreen)
            content.Skins.Prepare();
        if (tools.Options.IsNetworked)
            link = new MatchLink(tools, content);

        ClientEntryPoint.LaunchOptions =
            link?.LaunchOptions
            ?? new ClientGameLaunchOptions
            {
                SinglePlayer = true,
                Level = levels[(int)((seed - 1) % levels.Length)],
                PlayerInfo = PlayerSetup.Guest(
                    content,
                    new PlayerInfo { Skin = content.Skins.Find(tools.Options.Hero) }
                ),
            };
        var services = LocalMatch.Services(content) with
        {
            IsShown = tools.HasScreen,
            Sound = tools.Sound,
            Seed = seed,
            Prepare = Prepare,
        };
        scene
            .Create("Client")
            .Add<ClientEntryPoint>()
            .SetDependency(link == null ? services : services with { Network = link.Network });
    }

    void Prepare(World world)
    {
        match = new ClientMatch(world);
        if (tools.IsLive)
            world.Create(new BackgroundLoading());
        if (link != null && tools.Options is { IsUnattended: true, Input: null })
            world.AddSystem<WanderSystem>();
        if (!tools.HasScreen)
            return;
        match.World.Create(
            new QualityPreferences(
                (key, otherwise) =>
                    key.StartsWith("_ENABLE", StringComparison.Ordinal) ? 1
                    : key == "_CLOTH_FREQUENCY" ? 60
                    : otherwise
            )
        );
        match.World.Create(new UpdatePresetRequest());
        var camera = scene.Find<CamerasList>()!.Brain.OutputCamera;
        hud = new MatchHud(tools.Picture, tools.Sound, match, camera, curtain);
        emojis = new Emojis(tools, match.World, camera);
        scene.Find<IEmojiEventReceiver>()!.Show.Subscribe(emojis.Show);
    }

    void End()
    {
        tools.Host.Remove(overlays);
        scene.Clear();
        link?.Dispose();
    }

    void BeginNext()
    {
        played++;
        End();
        Begin(content!);
    }

    public void Frame(in FrameTime time)
    {
        if (reading is { IsCompletedSuccessfully: true } read)
        {
            reading = null;
            Begin(read.Result);
        }
        if (content == null)
        {
            curtain.Draw(time.UnscaledElapsed);
            return;
        }
        hasMouse = !controls.UI.Pause.WasPerformed && (hasMouse || tools.Input.WasPressed(MouseButton.Left));
        tools.Input.CapturesMouse = hasMouse && !tools.Options.Touch;
        if (hasMouse)
            controls.Movement.FreeLook.Enable();
        else
            controls.Movement.FreeLook.Disable();
        if (tools.HasScreen && match != null && IsDone(time))
        {
            if (link != null)
            {
                tools.Host.App.WantsToQuit = true;
                return;
            }

            celebrated = 0;
            curtain.Title = "Pexa";
            curtain.Rule = "Get ready...";
            curtain.Players = 0;
            BeginNext();
        }
        tools.Host.Run(controls.asset, time);

        // A new match joins the host's steps in the first frame of its scene; what is drawn over it must come after that.
        var before = match;
        tools.Host.Run(scene, time);
        if (match != before && tools.HasScreen)
            tools.Host.Add(overlays);
    }

    sealed class Overlays(MatchStage stage) : IFrameStep
    {
        public void Frame(in FrameTime time) => stage.AfterWorld(time);
    }

    void AfterWorld(in FrameTime time)
    {
        if (Cover != null)
            tools.Picture.MergeStatics(); // now, so that the first frame that is seen need not
        tools.Host.Run(hud!, time);
        tools.Host.Run(emojis!, time);
    }

    /// <summary>The winner was celebrated, or the player is out and has seen enough; and the curtain has fallen.</summary>
    bool IsDone(in FrameTime time)
    {
        const float Leaves = Celebration - Curtain.Falls;
        if (hud!.IsOut && tools.Input.WasPressed(Key.Enter) || match!.Failure != null && tools.Input.IsDown(Key.Enter))
            celebrated = Math.Max(celebrated, Leaves);
        if (match!.IsOver || celebrated > 0)
            celebrated += time.UnscaledDelta;
        hud.IsLeaving = celebrated > Leaves;
        return celebrated >= Celebration && curtain.HidesAll;
    }

    public void Dispose()
    {
        End();
        tools.Host.Remove(this);
        ui?.Dispose();
        controls.Dispose();
    }
}
