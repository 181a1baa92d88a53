using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;
using Pexa.App.Hud;
using Pexa.Client;
using Pexa.Client.Camera;
using Pexa.Client.Input;
using Pexa.Client.Quality;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Local;

namespace Pexa.App;

/// <summary>Solo matches, steered by whoever sits here. Escape lets go of the mouse, a click takes it again. On a screen one match
/// follows the other; without one there is a single match and its result.</summary>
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
    LocalMatch? match;
    WorldStep? world;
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
            return tools.HasScreen ? null : match!.Failure;
        }
    }

    public string? Result => tools.HasScreen ? null : match!.Result;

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
                            .Levels.Table.Levels.Values.Where(one => !one.IsHidden)
                            .OrderBy(one => one.LevelStageIndex)
                            .Select(one => one.Name.Text),
                    ];
        CoreMatchScene.Build(scene, controls);
        if (tools.Options.Touch)
            CoreMatchScene.AddTouchControls(scene, controls);
        var seed = tools.Options.Seed + (uint)played;
        if (tools.HasScreen)
            content.Skins.Prepare();
        match = new LocalMatch(
            content,
            levels[(int)((seed - 1) % levels.Length)],
            seed,
            tools.HasScreen,
            new PlayerInfo { Skin = content.Skins.Find(tools.Options.Hero) },
            scene
        );
        world = new WorldStep(match.World);
        if (tools.IsLive)
            match.World.Create(new BackgroundLoading());
        if (!tools.HasScreen)
            return;
        match.World.Create(new RenderSceneLink(tools.Picture));
        match.World.Create(
            new QualityPreferences(
                (key, otherwise) =>
                    key.StartsWith("_ENABLE", StringComparison.Ordinal) ? 1
                    : key == "_CLOTH_FREQUENCY" ? 60
                    : otherwise
            )
        );
        match.World.Create(new UpdatePresetRequest());
        MatchPresentation.AddTo(match.World, content, tools.Sound);
        var camera = scene.Find<CamerasList>()!.Brain.OutputCamera;
        hud = new MatchHud(tools.Picture, tools.Sound, match, camera, curtain);
        emojis = new Emojis(tools, match.World, camera);
        scene.Find<IEmojiEventReceiver>()!.Show.Subscribe(emojis.Show);
    }

    void End()
    {
        match?.Dispose();
        scene.Clear();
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
        if (match == null)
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
        if (tools.HasScreen && IsDone(time))
        {
            celebrated = 0;
            curtain.Title = "Pexa";
            curtain.Rule = "Get ready...";
            curtain.Players = 0;
            BeginNext();
        }
        tools.Host.Run(controls.asset, time);
        tools.Host.Run(scene, time);
        tools.Host.Run(world!, time);
        if (!tools.HasScreen)
            return;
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
