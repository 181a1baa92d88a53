/*
 * Each call creates one new request entity, whose buffer lists the scenes in the order in which
 * the constructor received them.
 */
namespace Pexa.Common;

/// <summary>Requests the scenes that each match needs.</summary>
public sealed class SubSceneLoader(params Hash128[] sceneGuidList)
{
    public void LoadSubSceneAsync(World world)
    {
        var request = world.Create(new SubSceneLoadRequest());
        var scenes = world.AddBuffer<SubSceneToLoad>(request);
        foreach (var scene in sceneGuidList)
            scenes.Add(new SubSceneToLoad { SceneGUID = scene });
    }
}
