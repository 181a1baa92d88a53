/*
 * Plays a LocalMatch in a scene and shows it through a camera that belongs to the map itself. The
 * constructor builds the scene first, because the match is created into it, and then registers
 * scene, world and stage with the host. From then on Frame copies the viewpoint of a camera entity
 * onto the output camera. Dispose takes the same three off the host in reverse order before it
 * frees what they use.
 */
using Engine.Entities;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Client;
using Pexa.Client.Camera;
using Pexa.Client.Input;
using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Local;

namespace Pexa.App;

/// <summary>Shows a map from its own camera while bots play on it, without any texts. The pictures of maps in the menus
/// are taken here.</summary>
sealed class MapStage : IStage, IFrameStep
{
    readonly StageTools _tools;
    readonly PexaInputControls _controls;
    readonly SceneStage _scene;
    readonly LocalMatch _match;

    public MapStage(StageTools tools, string map)
    {
        _tools = tools;
        _controls = new PexaInputControls(tools.Input);
        _scene = new SceneStage(tools.Picture);
        var content = new MatchContent(tools.Content);
        CoreMatchScene.Build(_scene, _controls);
        _match = new LocalMatch(
            content,
            map,
            tools.Options.Seed,
            true,
            new PlayerInfo { Skin = content.Skins.Find(tools.Options.Hero) },
            _scene
        );
        World.Create(new RenderSceneLink(tools.Picture));
        MatchPresentation.AddTo(World, content, tools.Sound);
        tools.Host.Add(_scene);
        tools.Host.Add(World);
        tools.Host.Add(this);
    }

    public World World => _match.World;
    public string? Result => _match.Result;
    public string? Failure => _match.Failure;

    public void Frame(in FrameTime time)
    {
        // A MapPictureCamera wins over the fixed camera of the level. If the world has neither,
        // the output camera is left as it is.
        if (World.Query<MapPictureCamera>().First is { IsNull: false } own)
            LookFrom(own, World.Get<MapPictureCamera>(own).Fov);
        else if (World.Query<FixedCameraPosition, CustomCameraFov>().First is { IsNull: false } level)
            LookFrom(level, World.Get<CustomCameraFov>(level).Value);
    }

    /// <summary>
    /// The viewpoint needs a LocalTransform besides the component that holds its field of view,
    /// since position and rotation are read from there.
    /// </summary>
    void LookFrom(Entity viewpoint, float degrees)
    {
        var camera = _scene.Find<CamerasList>()!.Brain.OutputCamera;
        camera.Position = World.Get<LocalTransform>(viewpoint).Position;
        camera.Rotation = World.Get<LocalTransform>(viewpoint).Rotation;
        camera.FieldOfView = degrees;
        camera.Subject = null;
    }

    public void Dispose()
    {
        // World is read from the match, so it has to leave the host before the match is disposed.
        _tools.Host.Remove(this);
        _tools.Host.Remove(World);
        _tools.Host.Remove(_scene);
        _match.Dispose();
        _scene.Clear();
        _controls.Dispose();
    }
}
