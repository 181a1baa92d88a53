using Engine.Content;
using Engine.Entities;

namespace Engine.Scenes;

/// <summary>Loads any number of scenes into a world, and unloads them. These methods only make requests;
/// <see cref="SceneStreamingSystem"/> does the loading when it runs.</summary>
public static class SceneStreaming
{
    /// <summary>Requests a scene. Returns the entity that stands for it, which exists at once.</summary>
    public static Entity LoadScene(this World world, Hash128 scene, bool holdBack = false)
    {
        var entity = world.Create(new SceneReference(scene));
        world.Add(entity, new RequestSceneLoaded { HoldBack = holdBack });
        return entity;
    }

    /// <summary>Loads the content of a scene that was held back.</summary>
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

    /// <summary>The state of the scene with this hash. If it was requested more than once, the state of the
    /// first.</summary>
    public static SceneState StateOfScene(this World world, Hash128 scene)
    {
        foreach (var row in world.Query<SceneReference>())
            if (row.Get<SceneReference>().SceneGUID == scene)
                return world.StateOfScene(row.Entity);
        return SceneState.Unloaded;
    }

    public static bool IsSceneLoaded(this World world, Entity scene) =>
        world.StateOfScene(scene) == SceneState.LoadedSuccessfully;

    /// <summary>Destroys everything that a scene has created, including scenes within it, and the scene entity
    /// itself.</summary>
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
