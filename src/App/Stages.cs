namespace Pexa.App;

/// <summary>Creates the stage that the options ask for.</summary>
static class Stages
{
    const string Showcase = "showcase";

    public static IStage Start(StageTools tools)
    {
        if (tools.Options.Gallery is { } view)
            return new ViewStage(tools, view);
        if (tools.Options.Map is { } map)
            return new MapStage(tools, map);
        if (tools.Options.Show is { } what)
            return new GalleryStage(tools, what);
        if (tools.Options.Menus)
            return new MenusStage(tools);
        if (tools.Options.Level == Showcase)
            return new ShowcaseStage(tools, Showcase);
        return tools.HasScreen ? new ShownMatchStage(tools) : new MatchStage(tools);
    }
}
