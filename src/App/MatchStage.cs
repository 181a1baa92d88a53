using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;
using Pexa.Client;
using Pexa.Client.Input;
using Pexa.Client.Quality;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Local;

namespace Pexa.App;

/// <summary>A solo match, steered by whoever sits here. Escape lets go of the mouse, a click takes it again.</summary>
sealed class MatchStage : IStage, IFrameStep
{
    readonly StageTools tools;
    readonly PexaInputControls controls;
    readonly SceneStage scene;
    readonly LocalMatch match;
    bool hasMouse = true;

    public MatchStage(StageTools tools, string level)
    {
        this.tools = tools;
        controls = new PexaInputControls(tools.Input);
        controls.Enable();
        scene = new SceneStage(tools.Picture);
        CoreMatchScene.Build(scene, controls);
        if (tools.Options.Touch) CoreMatchScene.AddTouchControls(scene, controls);
        var content = new MatchContent(tools.Content);
        match = new LocalMatch(content, level, tools.Options.Seed, tools.HasScreen, new PlayerInfo { Skin = content.Skins.Find(tools.Options.Hero) }, scene);
        if (tools.HasScreen) World.Create(new RenderSceneLink(tools.Picture));
        World.Create(new QualityPreferences((key, otherwise) => key.StartsWith("_ENABLE", StringComparison.Ordinal) ? 1 : key == "_CLOTH_FREQUENCY" ? 60 : otherwise));
        World.Create(new UpdatePresetRequest());
        tools.Host.Add(this);
        tools.Host.Add(controls.asset);
        tools.Host.Add(scene);
        tools.Host.Add(match.World);
    }

    public World World => match.World;
    public string? Result => match.Result;

    public void Frame(in FrameTime time)
    {
        hasMouse = !controls.UI.Pause.WasPerformed && (hasMouse || tools.Input.WasPressed(MouseButton.Left));
        tools.Input.CapturesMouse = hasMouse && !tools.Options.Touch;
        if (hasMouse) controls.Movement.FreeLook.Enable();
        else controls.Movement.FreeLook.Disable();
    }

    public void Dispose()
    {
        tools.Host.Remove(scene);
        tools.Host.Remove(match.World);
        tools.Host.Remove(controls.asset);
        tools.Host.Remove(this);
        match.Dispose();
        scene.Clear();
        controls.Dispose();
    }
}
