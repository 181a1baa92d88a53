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

    /// <summary>Seconds before its end in which the curtain falls.</summary>
    const float CurtainFalls = 0.5f;

    readonly StageTools tools;
    readonly PexaInputControls controls;
    readonly SceneStage scene;
    readonly MatchContent content;
    readonly AnimationLibrary animations;
    readonly string[] levels;
    LocalMatch match = null!;
    CamerasList? cameras;
    MatchHud? hud;
    Emojis? emojis;
    int played;
    float celebrated;
    bool hasMouse = true;

    /// <param name="level">A level or map, to be played again and again; empty for all in turn.</param>
    public MatchStage(StageTools tools, string level)
    {
        this.tools = tools;
        controls = new PexaInputControls(tools.Input);
        controls.Enable();
        scene = new SceneStage(tools.Picture);
        content = new MatchContent(tools.Content);
        animations = new AnimationLibrary(tools.Content);
        levels = level.Length > 0 || !tools.HasScreen ? [level]
            : [.. content.Levels.Table.Levels.Values.Where(one => !one.IsHidden).OrderBy(one => one.LevelStageIndex).Select(one => one.Name.Text)];
        tools.Host.Add(this);
        tools.Host.Add(controls.asset);
        Begin();
    }

    public World World => match.World;

    /// <summary>On a screen the player reads it and goes on to the next match.</summary>
    public string? Failure => tools.HasScreen ? null : match.Failure;
    public string? Result => tools.HasScreen ? null : match.Result;

    void Begin()
    {
        CoreMatchScene.Build(scene, controls);
        if (tools.Options.Touch) CoreMatchScene.AddTouchControls(scene, controls);
        var seed = tools.Options.Seed + (uint)played;
        if (tools.HasScreen) content.Skins.Prepare();
        match = new LocalMatch(content, levels[(int)((seed - 1) % levels.Length)], seed, tools.HasScreen,
            new PlayerInfo { Skin = content.Skins.Find(tools.Options.Hero) }, scene);
        tools.Host.Add(scene);
        tools.Host.Add(match.World);
        if (!tools.HasScreen) return;
        World.Create(new RenderSceneLink(tools.Picture));
        World.Create(new QualityPreferences((key, otherwise) => key.StartsWith("_ENABLE", StringComparison.Ordinal) ? 1 : key == "_CLOTH_FREQUENCY" ? 60 : otherwise));
        World.Create(new UpdatePresetRequest());
        MatchPresentation.AddTo(World, content, tools.Sound);
        cameras = scene.Find<CamerasList>()!;
        var camera = cameras.Brain.OutputCamera;
        hud = new MatchHud(tools.Picture, tools.Sound, match, camera, new RoundScene(tools.Picture, camera, content, animations));
        tools.Host.Add(hud);
        emojis = new Emojis(tools, World, camera);
        tools.Host.Add(emojis);
        World.Create(new EmojiReceiverLink(emojis));
    }

    void End()
    {
        if (hud != null)
        {
            tools.Host.Remove(hud);
            tools.Host.Remove(emojis!);
            hud.Dispose();
        }
        tools.Host.Remove(scene);
        tools.Host.Remove(match.World);
        match.Dispose();
        scene.Clear();
    }

    public void Frame(in FrameTime time)
    {
        hasMouse = !controls.UI.Pause.WasPerformed && (hasMouse || tools.Input.WasPressed(MouseButton.Left));
        tools.Input.CapturesMouse = hasMouse && !tools.Options.Touch;
        if (hasMouse) controls.Movement.FreeLook.Enable();
        else controls.Movement.FreeLook.Disable();
        if (!tools.HasScreen) return;
        Listen();
        var leaves = (hud is { IsOut: true } || match.Failure != null) && tools.Input.WasPressed(Key.Enter);
        if (match.IsOver) celebrated += time.UnscaledDelta;
        hud!.IsLeaving = celebrated > Celebration - CurtainFalls;
        if (!leaves && celebrated < Celebration) return;
        celebrated = 0;
        played++;
        End();
        Begin();
    }

    /// <summary>The ear is at the camera, but loud is what is near the hero.</summary>
    void Listen()
    {
        if (cameras is not { IsDestroyed: false }) return;
        var camera = cameras.Brain.OutputCamera;
        (tools.Sound.Listener, tools.Sound.ListenerRight) = (camera.Position, camera.Right);
        tools.Sound.AttenuationFrom = cameras.StudioListener.AttenuationObject is { IsDestroyed: false } heard ? heard.World.Position : (Vector3?)null;
    }

    public void Dispose()
    {
        End();
        tools.Host.Remove(controls.asset);
        tools.Host.Remove(this);
        controls.Dispose();
    }
}
