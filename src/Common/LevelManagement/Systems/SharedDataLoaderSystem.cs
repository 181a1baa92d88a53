/*
 * Works through the scene list of each load request a little per update. OnUpdate calls Advance
 * for the request, which walks the list and calls the other Advance for scenes not yet marked as
 * loaded; that one asks for the scene's state and starts, completes or reports the load. Once the
 * whole list is marked, the request component is replaced by SharedDataLoaded, which ends the work
 * on that entity.
 */
using System.Diagnostics;
using Engine.Scenes;
using Pexa.Utils.Logging;

namespace Pexa.Common.LevelManagement.Systems;

/// <summary>Loads the scenes that each match needs. Until all of them are loaded, no level is loaded.</summary>
[RunsIn(WorldKind.Client | WorldKind.ThinClient | WorldKind.Server | WorldKind.Local)]
[InGroup<LateSimulationGroup>]
[After<SceneStreamingSystem>]
[Before<LevelLoadSystem>]
public sealed class SharedDataLoaderSystem : SystemBase
{
    static readonly long Start = Stopwatch.GetTimestamp();
    Query _requests = null!;

    static double Now => Stopwatch.GetElapsedTime(Start).TotalSeconds;

    protected override void OnCreate() =>
        Require(_requests = Query().All<SubSceneLoadRequest, SubSceneToLoad>(), nameof(SubSceneLoadRequest));

    protected override void OnUpdate()
    {
        // The loop removes the component that the query selects by, so it runs over a copy.
        using var found = _requests.Copy();
        foreach (var request in found)
            if (Advance(request))
            {
                World.Remove<SubSceneLoadRequest>(request);
                World.Add<SharedDataLoaded>(request);
                World.Log("[SharedData] All subscenes loaded.");
            }
    }

    /// <summary>Continues loading, and returns true when everything is loaded.</summary>
    bool Advance(Entity request)
    {
        var isParallel = World.Get<SubSceneLoadRequest>(request).Parallel;
        var done = true;
        // Taken by ref, so that the progress is written into the buffer and kept for the next
        // update.
        foreach (ref var scene in World.Buffer<SubSceneToLoad>(request))
        {
            if (scene.Loaded)
                continue;
            // Stays false even if the scene is marked as loaded just below, so completion is seen
            // one update later. An empty list is complete at once.
            done = false;
            Advance(ref scene);
            // Without Parallel, a scene starts only when those before it are loaded.
            if (!isParallel)
                break;
        }
        return done;
    }

    void Advance(ref SubSceneToLoad scene)
    {
        var state = World.StateOfScene(scene.SceneGUID);
        if (state == SceneState.LoadedSuccessfully)
        {
            scene.Loaded = true;
            scene.LoadDuration = (Now - scene.LoadStartTime) * 1000;
            World.Log($"[SharedData] Scene {scene.SceneGUID} loaded in {scene.LoadDuration:F0} ms");
        }
        else if (state == SceneState.Unloaded)
        {
            scene.LoadStartTime = Now;
            World.LoadScene(scene.SceneGUID);
            World.Log($"[SharedData] Start loading {scene.SceneGUID}");
        }
        else if (SceneSystemExtension.IsFailureState(state) && scene.LoadDuration >= 0)
        {
            // Report the failure; otherwise the match would wait forever without a reason.
            scene.LoadDuration = -1;
            // The -1 set above fails the LoadDuration >= 0 test from now on, so a lasting failure
            // is reported once and not in every update.
            LevelLoadSystem.Report(World, $"scene {scene.SceneGUID} is loaded with {state}");
        }
    }
}
