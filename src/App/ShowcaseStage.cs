using Engine.Content;
using Engine.Entities;
using Engine.Input;
using Engine.Rendering;
using Pexa.Common.Match;

namespace Pexa.App;

/// <summary>Shows a level without a match, in order to judge light, shapes and materials.</summary>
sealed class ShowcaseStage : IStage
{
    readonly StageTools _tools;
    readonly FreeCamera _camera;
    readonly HeroParade _heroes;

    public ShowcaseStage(StageTools tools, string level)
    {
        _tools = tools;
        World = new World("Showcase");
        World.AddSystems(
            World.FindSystems(
                tools.HasScreen ? WorldKind.Local | WorldKind.Presentation : WorldKind.Local,
                typeof(World).Assembly
            )
        );
        World.Create(new RenderSceneLink(tools.Picture));
        new MatchContent(tools.Content).Scenes.Fill(World, World.Create(), $"levels/{level}.json");
        _camera = new FreeCamera(tools);
        _heroes = new HeroParade(tools);
        tools.Host.Add(World);
        if (tools.HasScreen)
            tools.Sound.Play("music/race");
    }

    public World World { get; }
    public string? Result => _tools.Input.IsDown(Key.Escape) ? "left" : null;

    public void Dispose()
    {
        _camera.Dispose();
        _heroes.Dispose();
        _tools.Host.Remove(World);
        World.Dispose();
        _tools.Sound.StopAll();
    }
}
