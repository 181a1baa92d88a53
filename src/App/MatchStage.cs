using Engine.Entities;
using Pexa.Common.Match;
using Pexa.Local;

namespace Pexa.App;

/// <summary>A solo match.</summary>
sealed class MatchStage : IStage
{
    readonly StageTools tools;
    readonly LocalMatch match;

    public MatchStage(StageTools tools, string level)
    {
        this.tools = tools;
        match = new LocalMatch(new MatchContent(tools.Content), level, tools.Options.Seed, tools.HasScreen);
        tools.Host.Add(match.World);
    }

    public World World => match.World;
    public string? Result => match.Result;

    public void Dispose()
    {
        tools.Host.Remove(match.World);
        match.Dispose();
    }
}
