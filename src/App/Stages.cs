using Engine.Content;

namespace Pexa.App;

/// <summary>Chooses what to run.</summary>
static class Stages
{
    const string Showcase = "showcase";

    public static IStage Start(StageTools tools)
    {
        var level = tools.Options.Level ?? (tools.HasScreen ? Showcase : "");
        if (!tools.HasScreen && level != Showcase) return new MatchStage(tools, level);
        if (!tools.Content.Exists($"levels/{level}.json"))
            throw new ContentException($"There is no level '{level}'." + Nearest.Hint(level,
                tools.Content.Names("levels", "*.json").Select(file => Path.GetFileNameWithoutExtension(file))));
        return new ShowcaseStage(tools, level);
    }
}
