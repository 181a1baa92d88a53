/*
 * Brings the light, sky and fog from a scene file to the screen. SurroundingsTrait adds the
 * settings to the scene's entity as a component, and SurroundingsSystem copies them to the render
 * scene when its query ends on another object than the one shown.
 */
using Engine.Entities;
using Engine.Rendering;

namespace Engine.Scenes.Authored;

/// <summary>The light, sky and fog of a scene.</summary>
public sealed class SceneSurroundings : IComponent
{
    public Sun Sun { get; set; } = new();
    public Sky Sky { get; set; } = new();
    public Fog Fog { get; set; } = new();
}

sealed class SurroundingsTrait : SceneTrait<SceneSurroundings>
{
    protected override void Build(AuthoredObject target, SceneSurroundings value) =>
        target.World.Add(target.Scene, value);
}

/// <summary>Shows the light, sky and fog of the scene that was loaded last.</summary>
[RunsIn(WorldKind.Presentation)]
[InGroup<PresentationGroup>]
public sealed class SurroundingsSystem : SystemBase
{
    SceneSurroundings? shown;

    protected override void OnCreate()
    {
        Require<SceneSurroundings>();
        Require<RenderSceneLink>();
    }

    protected override void OnUpdate()
    {
        var latest = shown;
        foreach (var row in Query<SceneSurroundings>())
            latest = row.Get<SceneSurroundings>();
        // Objects are compared by reference, so replacing the Sun within the shown settings isn't
        // noticed; a new SceneSurroundings is.
        if (latest == shown || latest == null)
            return;
        shown = latest;
        var scene = World.Singleton<RenderSceneLink>().Scene;
        scene.Sun = latest.Sun;
        scene.Sky = latest.Sky;
        scene.Fog = latest.Fog;
    }
}
