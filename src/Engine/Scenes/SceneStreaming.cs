using Engine.Content;
using Engine.Entities;

namespace Engine.Scenes;

/// <summary>Loads scenes beside each other into one world, and takes them out again. The work itself is done by
/// <see cref="SceneStreamingSystem"/> in its turn.</summary>
public static class SceneStreaming
{
    /// <summary>Asks for a scene. The entity that stands for it is there at once.</summary>
    public static Entity LoadScene(this World world, Hash128 scene, bool holdBack = false)
    {
        var entity = world.Create(new SceneReference(scene));
        world.Add(entity, new RequestSceneLoaded { HoldBack = holdBack });
        return entity;
    }

    /// <summary>Lets the content of a scene in that was held back.</summary>
    public static void StreamIn(this World world, Entity scene)
    {
        if (!world.TryGet(scene, out SceneProgress progress) || progress.HasContent)
            return;
        world.Set(scene, new RequestSceneLoaded());
        progress.State = SceneState.Loading;
        world.Set(scene, progress);
    }

    public static SceneState StateOfScene(this World world, Entity scene) =>
        world.TryGet(scene, out SceneProgress progress) ? progress.State
        : world.Has<RequestSceneLoaded>(scene) ? SceneState.Loading
        : SceneState.Unloaded;

    /// <summary>The state of the scene with this hash, of the first one if it is there more than once.</summary>
    public static SceneState StateOfScene(this World world, Hash128 scene)
    {
        foreach (var row in world.Query<SceneReference>())
            if (row.Get<SceneReference>().SceneGUID == scene)
                return world.StateOfScene(row.Entity);
        return SceneState.Unloaded;
    }

    public static bool IsSceneLoaded(this World world, Entity scene) =>
        world.StateOfScene(scene) == SceneState.LoadedSuccessfully;

    /// <summary>Destroys all that a scene has brought, the scenes within it included, and the scene entity itself.</summary>
    public static void UnloadScene(this World world, Entity scene)
    {
        if (!world.Exists(scene))
            return;
        using var content = world.Query().All<SceneTag>().IncludeDisabled().IncludeTemplates().Build().Copy();
        foreach (var entity in content)
        {
            if (!world.Exists(entity) || world.Get<SceneTag>(entity).SceneEntity != scene)
                continue;
            if (world.Has<SceneReference>(entity))
                world.UnloadScene(entity);
            else
                world.Destroy(entity);
        }
        world.Destroy(scene);
    }
}
