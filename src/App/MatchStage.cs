using Engine.Entities;
using Engine.Rendering;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Local;

namespace Pexa.App;

/// <summary>A solo match.</summary>
sealed class MatchStage : IStage
{
    readonly StageTools tools;
    readonly LocalMatch match;
    readonly FreeCamera? camera;

    public MatchStage(StageTools tools, string level)
    {
        this.tools = tools;
        var content = new MatchContent(tools.Content);
        match = new LocalMatch(content, level, tools.Options.Seed, tools.HasScreen, new PlayerInfo { Skin = content.Skins.Find(tools.Options.Hero) });
        if (tools.HasScreen)
        {
            World.Create(new RenderSceneLink(tools.Picture));
            camera = new FreeCamera(tools);
        }
        tools.Host.Add(match.World);
    }

    public World World => match.World;
    public string? Result => match.Result;

    public void Dispose()
    {
        camera?.Dispose();
        tools.Host.Remove(match.World);
        match.Dispose();
    }
}
