/*
 * Carries out map requests that others write into the LoadLevelSystemData singleton. LoadNewLevel
 * starts a load and clears the request, then CheckProgress polls on each update until Succeed or
 * Fail ends it. A normal load ends with the LevelMapLoaded singleton. A preloaded map is only
 * marked as loaded and waits for ActivatePreloadedScene; a further request for the same map then
 * creates LevelMapLoaded. The static methods work on the same singleton from outside the update.
 */
using Engine.Scenes;
using Pexa.Utils.Logging;

namespace Pexa.Common.LevelManagement.Systems;

/// <summary>Loads the map that <see cref="LoadLevelSystemData"/> requests. The new map either replaces the current one,
/// or is held ready beside it.</summary>
[RunsIn(WorldKind.Client | WorldKind.ThinClient | WorldKind.Server | WorldKind.Local)]
[InGroup<LateSimulationGroup>]
[After<SceneStreamingSystem>]
public sealed class LevelLoadSystem : SystemBase
{
    /// <summary>
    /// Refilled on each check by HasRelatedSubScenes; kept as a field so that the list is reused.
    /// </summary>
    readonly List<SubSceneInfo> _subScenes = [];
    /// <summary>
    /// Stops the polling after a failure, when Loaded is still false. The next request clears it.
    /// </summary>
    bool _hasFailed;

    protected override void OnCreate()
    {
        // The system creates the singleton that it requires. Requests written before the shared
        // data is loaded wait in it until then.
        World.Create(new LoadLevelSystemData());
        Require<LoadLevelSystemData>();
        Require<ErrorEvent>();
        Require<SharedDataLoaded>();
    }

    /// <summary>Whether the map that was requested last is loaded.</summary>
    public static bool IsLevelSceneLoaded(World world)
    {
        foreach (var row in world.Query<LoadLevelSystemData>())
            return row.Get<LoadLevelSystemData>().Loaded;
        return false;
    }

    /// <summary>Replaces the current map by the one that was held ready.</summary>
    public static void ActivatePreloadedScene(World world)
    {
        // A copy, written back at the end, so the changes below count only once SetSingleton is
        // reached.
        var data = world.Singleton<LoadLevelSystemData>();
        if (world.Exists(data.SceneEntity))
            UnloadLevelScene(world, data);
        if (!world.Exists(data.PreloadedScene))
        {
            world.Error("[LevelLoad] Preloaded scene does not exist");
            return;
        }
        world.StreamIn(data.PreloadedScene);
        data.SceneEntity = data.PreloadedScene;
        // Without this, the next request would take the map, now the current one, for a leftover
        // preloaded map and unload it as such.
        data.PreloadedScene = Entity.Null;
        data.Loaded = true;
        world.SetSingleton(data);
    }

    /// <summary>
    /// Also removes LevelMapLoaded, even if the scene itself is already gone. The data is only
    /// read, so SceneEntity names the unloaded scene until the caller stores another.
    /// </summary>
    public static void UnloadLevelScene(World world, in LoadLevelSystemData data)
    {
        if (world.Exists(data.SceneEntity))
        {
            world.Log($"[LevelLoad] Unload current scene: {data.SceneEntity}");
            world.UnloadScene(data.SceneEntity);
        }
        if (world.Query<LevelMapLoaded>().IsEmpty)
            return;
        world.Query<LevelMapLoaded>().DestroyAll();
        world.Log("[LevelLoad] LevelMapLoaded is destroyed");
    }

    /// <summary>Reports to the players that a scene could not be loaded.</summary>
    internal static void Report(World world, string message)
    {
        world.Error("[LevelLoad] Scene loading failed: " + message);
        // The message is logged in either case; players get it only if an entity with ErrorEvent
        // is there to hold it.
        if (world.SingletonEntity<ErrorEvent>() is { IsNull: false } errors)
            world
                .Buffer<ErrorEvent>(errors)
                .Add(
                    new ErrorEvent
                    {
                        Error = new GameError
                        {
                            Message = message,
                            ErrorCode = ErrorCodes.FailedLoadingScene,
                            Severity = GameErrorSeverity.Critical,
                            Scope = GameErrorScope.BroadcastToClients,
                        },
                    }
                );
    }

    protected override void OnUpdate()
    {
        // Scenes are loaded and unloaded below, which would invalidate a reference to the singleton. So this works on a
        // copy.
        var entity = World.SingletonEntity<LoadLevelSystemData>();
        var data = World.Get<LoadLevelSystemData>(entity);
        // A new request goes first, even while another map is loading or after a failure. Without
        // one, there is work only while a load is unfinished.
        if (!data.SceneToLoadGuid.IsEmpty)
            LoadNewLevel(ref data);
        else if (data.Loaded || _hasFailed)
            return;
        // Runs in the same update as a new request too, unless that map turned out to be loaded
        // already.
        if (!data.Loaded)
            CheckProgress(ref data);
        World.Set(entity, data);
    }

    void CheckProgress(ref LoadLevelSystemData data)
    {
        // While a map is preloaded beside the current one, the preloaded one must be watched. The
        // current map is loaded already, and checking it would report success too early.
        var scene = World.Exists(data.SceneEntity) ? data.SceneEntity : data.PreloadedScene;
        if (data.PreloadScene && World.Exists(data.PreloadedScene))
            scene = data.PreloadedScene;
        // Before the first request, Loaded is false as well, but there is no scene to wait for.
        if (!World.Exists(scene))
            return;
        var state = World.StateOfScene(scene);
        if (SceneSystemExtension.IsFailureState(state))
        {
            Fail(ref data, $"scene {data.LoadedSceneHash} is loaded with {state}");
            return;
        }
        if (state != SceneState.LoadedSuccessfully)
            return;
        if (SceneSystemExtension.HasRelatedSubScenes(World, scene, _subScenes))
        {
            // One failed inner scene fails the whole map at once, even if others are still
            // loading. Only after this loop does waiting for the rest make sense.
            foreach (var subScene in _subScenes)
            {
                if (!SceneSystemExtension.IsFailureState(subScene.State))
                    continue;
                Fail(ref data, $"subscene {subScene}");
                World.Log($"[LevelLoad] total subScenes={_subScenes.Count}:\n{string.Join('\n', _subScenes)}");
                return;
            }
            if (!_subScenes.TrueForAll(subScene => subScene.IsLoadedSuccessfully))
                return;
        }
        Succeed(ref data);
    }

    void LoadNewLevel(ref LoadLevelSystemData data)
    {
        _hasFailed = false;
        var scene = data.SceneToLoadGuid;
        World.Log($"[LevelLoad] LoadNewLevel: {scene} (LevelMapLoaded={World.HasSingleton<LevelMapLoaded>()})");
        var state = World.StateOfScene(scene);
        if (state == SceneState.LoadedSuccessfully)
        {
            World.Log($"[LevelLoad] Scene {scene} has already loaded");
            // A preloaded map that was activated is the current scene, but isn't marked as the level's map yet.
            var isCurrent = World.TryGet(data.SceneEntity, out SceneReference current) && current.SceneGUID == scene;
            // For example, map A is preloaded, activated and then requested again: it is loaded
            // and current, so only the mark is missing. A map that is merely held ready isn't
            // current and gets none.
            if (isCurrent && !data.PreloadScene && !World.HasSingleton<LevelMapLoaded>())
                World.Create(new LevelMapLoaded());
            data.Loaded = true;
            data.SceneToLoadGuid = default;
            data.LevelToLoadId = 0;
            data.PreloadScene = false;
            return;
        }
        var loading = World.LoadScene(scene, data.PreloadScene);
        if (data.PreloadScene)
        {
            // The old preloaded map has to go before its entity is overwritten, as nothing else
            // here refers to it.
            UnloadPreloaded(data);
            data.PreloadedScene = loading;
        }
        else
        {
            // This also destroys LevelMapLoaded, which Succeed expects to be absent when it marks
            // the new map.
            if (World.Exists(data.SceneEntity))
                UnloadLevelScene(World, data);
            UnloadPreloaded(data);
            data.SceneEntity = loading;
        }
        // Copied before LevelToLoadId is cleared below; the same holds for the scene, which was
        // read at the top.
        data.LoadedLevelId = data.LevelToLoadId;
        data.LoadedSceneHash = scene;
        data.SceneToLoadGuid = default;
        data.Loaded = false;
        data.LevelToLoadId = 0;
        World.Log($"[LevelLoad] waiting for scene {scene} ({data.SceneEntity} - {state})");
    }

    void UnloadPreloaded(in LoadLevelSystemData data)
    {
        if (!World.Exists(data.PreloadedScene))
            return;
        World.Log($"[LevelLoad] Unload previous scene: {data.LoadedSceneHash}");
        World.UnloadScene(data.PreloadedScene);
    }

    void Succeed(ref LoadLevelSystemData data)
    {
        // A map that is only held ready can't be played yet, so it doesn't get the mark.
        // PreloadScene is therefore cleared only after this test.
        if (!data.PreloadScene)
        {
            if (World.HasSingleton<LevelMapLoaded>())
                World.Error("[LevelLoad] LevelMapLoaded is already exists");
            else
                World.Create(new LevelMapLoaded());
        }
        data.Loaded = true;
        data.PreloadScene = false;
        World.Log(
            $"[LevelLoad] Scene is loaded: {data.LoadedSceneHash} (LevelMapLoaded={World.HasSingleton<LevelMapLoaded>()})"
        );
    }

    /// <summary>Reports a failure, once: nothing more is checked until another map is requested.</summary>
    void Fail(ref LoadLevelSystemData data, string message)
    {
        // Loaded stays false, so IsLevelSceneLoaded keeps answering no while the polling rests.
        _hasFailed = true;
        data.PreloadScene = false;
        // Callers build their message before the call, so it can still contain the hash that is
        // cleared here.
        data.LoadedSceneHash = default;
        Report(World, message);
    }
}
