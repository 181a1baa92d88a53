using Engine.Entities;

namespace Engine.Scenes;

/// <summary>The scene objects that belong to a world: one entity carries it. Worlds that nobody sees may have none.</summary>
public struct SceneStageLink(SceneStage stage) : IComponent
{
    public SceneStage Stage = stage;
}

public static class SceneStages
{
    /// <summary>The first behaviour of a type among the world's scene objects, switched off or not.</summary>
    public static T? FindSceneObject<T>(this World world)
        where T : class => world.TrySingleton(out SceneStageLink link) ? link.Stage.Find<T>() : null;
}
