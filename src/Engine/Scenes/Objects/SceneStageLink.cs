using Engine.Entities;

namespace Engine.Scenes;

/// <summary>Singleton with the stage for a world's scene objects. Worlds that are not shown may have none.</summary>
public struct SceneStageLink(SceneStage stage) : IComponent
{
    public SceneStage Stage = stage;
}

public static class SceneStages
{
    /// <summary>Finds the first behaviour of a type among the world's scene objects, switched on or off.</summary>
    public static T? FindSceneObject<T>(this World world)
        where T : class => world.TrySingleton(out SceneStageLink link) ? link.Stage.Find<T>() : null;
}
