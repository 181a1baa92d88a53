/*
 * Loads each named scene into the same world, then gives it a SceneTag that points to this scene
 * and a SceneSection that holds this scene's own GUID.
 */
namespace Engine.Scenes.Authored;

/// <summary>Names other scenes that are loaded and unloaded with this one.</summary>
sealed class ScenesTrait : SceneTrait<string[]>
{
    protected override void Build(AuthoredObject target, string[] value)
    {
        var own = target.World.Get<SceneReference>(target.Scene).SceneGUID;
        foreach (var name in value)
        {
            var scene = target.World.LoadScene(target.World.Singleton<SceneLibrary>().Find(name));
            target.World.Add(scene, new SceneTag(target.Scene));
            target.World.Add(scene, new SceneSection(own));
        }
    }
}
