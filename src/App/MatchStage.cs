using System.Numerics;
using Engine.Animation;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;
using Pexa.App.Hud;
using Pexa.Client;
using Pexa.Client.Camera;
using Pexa.Client.Character;
using Pexa.Client.Input;
using Pexa.Client.Quality;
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

    /// <summary>Seconds that the match catches up on at most after it was busy.</summary>
    const float LongestTurn = 0.1f;

    readonly StageTools tools;
    readonly PexaInputControls controls;
    readonly SceneStage scene;
    readonly Curtain curtain;
    readonly RenderScene cover;
    readonly string wanted;
    MatchContent? content;
    AnimationLibrary? animations;
    string[] levels = [];
    LocalMatch? match;
    WorldStep? world;
    CamerasList? cameras;
    MatchHud? hud;
    Emojis? emojis;
    Task work = Task.CompletedTask;
    int played;
    float celebrated,
        missed;
    bool hasMouse = true;

    /// <param name="level">A level or map, to be played again and again; empty for all in turn.</param>
    public MatchStage(StageTools tools, string level)
    {
        this.tools = tools;
        wanted = level;
        controls = new PexaInputControls(tools.Input);
        controls.Enable();
        scene = new SceneStage(tools.Picture);
        curtain = new Curtain(tools.Picture.Overlay);
        cover = new RenderScene { Overlay = tools.Picture.Overlay };
        tools.Host.Add(this);
        if (tools.IsLive)
            Hide(Begin);
        else
            Begin();
    }

    public World World
    {
        get
        {
            Task.WaitAny(work);
            return match!.World;
        }
    }

    /// <summary>On a screen the player reads what ended a match, and goes on to the next. What was thrown on a worker thread is
    /// thrown here, as if it had happened on it.</summary>
    public string? Failure
    {
        get
        {
            if (!work.IsCompleted)
                return null;
            work.GetAwaiter().GetResult();
            return tools.HasScreen ? null : match!.Failure;
        }
    }

    public string? Result => tools.HasScreen ? null : match!.Result;
    public RenderScene? Cover { get; private set; }

    /// <summary>Works behind the curtain and on a worker thread. Until it is done, the match, its scene and its picture belong to that work alone.</summary>
    void Hide(Action action)
    {
        Cover = cover;
        work = Task.Run(action);
    }

    void Begin()
    {
        content ??= new MatchContent(tools.Content);
        animations ??= new AnimationLibrary(tools.Content);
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
        cameras = scene.Find<CamerasList>()!;
        var camera = cameras.Brain.OutputCamera;
        hud = new MatchHud(
            tools.Picture,
            tools.Sound,
            match,
            camera,
            new RoundScene(tools.Picture, camera, content, animations),
            curtain
        );
        emojis = new Emojis(tools, match.World, camera);
        match.World.Create(new EmojiReceiverLink(emojis));
    }

    void End()
    {
        hud?.Dispose();
        match?.Dispose();
        scene.Clear();
    }

    void BeginNext()
    {
        played++;
        End();
        Begin();
    }

    public void Frame(in FrameTime time)
    {
        if (!work.IsCompletedSuccessfully)
        {
            missed = Math.Min(LongestTurn, missed + time.UnscaledDelta);
            curtain.Draw(time.UnscaledElapsed);
            return;
        }
        var turn = time with { Delta = time.Delta + missed, UnscaledDelta = time.UnscaledDelta + missed };
        missed = 0;
        Cover = null;
        hasMouse = !controls.UI.Pause.WasPerformed && (hasMouse || tools.Input.WasPressed(MouseButton.Left));
        tools.Input.CapturesMouse = hasMouse && !tools.Options.Touch;
        if (hasMouse)
            controls.Movement.FreeLook.Enable();
        else
            controls.Movement.FreeLook.Disable();
        if (tools.HasScreen && IsDone(turn))
        {
            celebrated = 0;
            curtain.Title = "Pexa";
            curtain.Rule = "Get ready...";
            curtain.Players = 0;
            if (tools.IsLive)
            {
                Hide(BeginNext);
                curtain.Draw(time.UnscaledElapsed);
                return;
            }
            BeginNext();
        }
        tools.Host.Run(controls.asset, turn);
        var isHidden = tools.IsLive && curtain.HidesAll;
        if (!isHidden)
            Play(turn);
        if (!tools.HasScreen)
            return;
        Listen();
        tools.Host.Run(hud!, turn);
        tools.Host.Run(emojis!, turn);
        if (isHidden)
            PlayHidden(turn);
    }

    /// <summary>Apart from <see cref="Frame"/>, which would else make garbage each time.</summary>
    void PlayHidden(FrameTime time) =>
        Hide(() =>
        {
            Play(time);
            tools.Picture.MergeStatics(); // so that drawing need not
        });

    void Play(in FrameTime time)
    {
        tools.Host.Run(scene, time);
        tools.Host.Run(world!, time);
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

    /// <summary>The ear is at the camera, but loud is what is near the hero.</summary>
    void Listen()
    {
        if (cameras is not { IsDestroyed: false })
            return;
        var camera = cameras.Brain.OutputCamera;
        tools.Sound.Listener = camera.Position;
        tools.Sound.ListenerRight = camera.Right;
        tools.Sound.AttenuationFrom = cameras.StudioListener.AttenuationObject is { IsDestroyed: false } heard
            ? heard.World.Position
            : (Vector3?)null;
    }

    public void Dispose()
    {
        Task.WaitAny(work);
        End();
        tools.Host.Remove(this);
        controls.Dispose();
    }
}
