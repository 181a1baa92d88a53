/*
 * Brings each requested scene to a final state, once per request. An update goes over a copy of
 * the matching entities, since filling one scene may create or destroy others. Requests stay on
 * their entities, so the progress state decides what is still to do.
 */
using Engine.Entities;
using Engine.Hosting;

namespace Engine.Scenes;

/// <summary>Loads requested scenes. A scene is created all at once, on the main thread, so that every machine and every
/// run gets the same entities in the same order.</summary>
[InGroup<LateSimulationGroup>(First = true)]
public sealed class SceneStreamingSystem : SystemBase
{
    Query wanted = null!;

    protected override void OnCreate()
    {
        Require<SceneLibrary>();
        wanted = Query().All<SceneReference, RequestSceneLoaded>();
    }

    protected override void OnUpdate()
    {
        using var scenes = wanted.Copy();
        foreach (var scene in scenes)
            if (World.Exists(scene))
                Advance(scene);
    }

    void Advance(Entity scene)
    {
        var library = World.Singleton<SceneLibrary>();
        var hash = World.Get<SceneReference>(scene).SceneGUID;
        var known = World.TryGet(scene, out SceneProgress progress);
        // No progress means a new request; Loading means that StreamIn asked for held-back
        // content. A failed scene is not tried again.
        if (known && progress.State != SceneState.Loading)
            return;
        if (!library.Has(hash))
        {
            Log.Error($"There is no scene {hash} in {World.Name}.");
            progress.State = SceneState.FailedLoadingSceneHeader;
        }
        else
        {
            progress.IsResolved = true;
            progress.State = SceneState.LoadedSuccessfully;
            if (!World.Get<RequestSceneLoaded>(scene).HoldBack)
                Fill(scene, library, hash, ref progress);
        }
        // A filler may destroy its own scene entity. Until this write, StateOfScene still answers
        // Loading.
        if (World.Exists(scene))
            World.Add(scene, progress);
    }

    void Fill(Entity scene, SceneLibrary library, Hash128 hash, ref SceneProgress progress)
    {
        // Set before filling, so that StreamIn can't fill a scene again after an error.
        progress.HasContent = true;
        try
        {
            library.Fill(World, scene, hash);
        }
        catch (Exception error)
        {
            Log.Error($"Scene {library.NameOf(hash)} has a mistake. {error.Message}");
            progress.State = SceneState.LoadedWithSectionErrors;
        }
    }
}
