using Engine.Entities;
using Engine.Hosting;

namespace Engine.Scenes;

/// <summary>Brings wanted scenes in. A scene is filled in one go, in the tick order of the main thread, so every machine
/// and every run gets the same entities.</summary>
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
        if (World.Exists(scene))
            World.Add(scene, progress);
    }

    void Fill(Entity scene, SceneLibrary library, Hash128 hash, ref SceneProgress progress)
    {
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
