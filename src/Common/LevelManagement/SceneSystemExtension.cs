/*
 * Answers questions about the loading state of scenes, without loading anything itself.
 * LevelLoadSystem first waits for a map, then collects the map's inner scenes with
 * HasRelatedSubScenes and tests each with IsFailureState.
 */
using Engine.Hosting;
using Engine.Scenes;
using Pexa.Utils.Logging;

namespace Pexa.Common.LevelManagement;

public static class SceneSystemExtension
{
    public static Query CreatePendingScenesQuery(World world) => world.Query<SceneReference, RequestSceneLoaded>();

    /// <summary>Whether all requested scenes are loaded; true also if there are none.</summary>
    public static bool IsAllScenesLoaded(World world, Query pendingScenes)
    {
        if (pendingScenes.IsEmpty)
            Log.Warning("No subscenes found");
        foreach (var row in pendingScenes)
            if (!world.IsSceneLoaded(row.Entity))
                return false;
        return true;
    }

    /// <summary>Finds the scenes within a loaded scene. Returns false if there are none.</summary>
    public static bool HasRelatedSubScenes(World world, Entity scene, List<SubSceneInfo> subScenes)
    {
        // Cleared before any check, so the caller's list holds no entries of an earlier scene,
        // even after false or an exception.
        subScenes.Clear();
        if (scene.IsNull)
        {
            world.Error("Scene entity is null");
            return false;
        }
        if (!world.IsSceneLoaded(scene))
            throw new InvalidOperationException(
                "Scene isn't yet loaded. Subscenes can't be found after scene loading."
            );
        var hash = world.Get<SceneReference>(scene).SceneGUID;
        // An inner scene belongs to the map if its section carries the map's GUID; its own GUID is
        // in its SceneReference.
        foreach (var row in world.Query<SceneReference, RequestSceneLoaded, SceneSection>())
            if (row.Get<SceneSection>().SceneGUID == hash)
                subScenes.Add(new SubSceneInfo(row.Entity, row.Get<SceneReference>(), world.StateOfScene(row.Entity)));
        if (subScenes.Count > 0)
            return true;
        world.Log($"{scene} ({hash}) has no subscenes");
        return false;
    }

    /// <summary>
    /// False doesn't mean loaded: a scene that is still loading gives false too.
    /// </summary>
    public static bool IsFailureState(SceneState state) =>
        state is SceneState.FailedLoadingSceneHeader or SceneState.LoadedWithSectionErrors;
}
