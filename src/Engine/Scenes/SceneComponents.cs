using Engine.Entities;

namespace Engine.Scenes;

public enum SceneState
{
    Unloaded,
    Loading,

    /// <summary>All that was asked for is there: for a scene that is held back, just its name.</summary>
    LoadedSuccessfully,

    /// <summary>There is no such scene.</summary>
    FailedLoadingSceneHeader,

    /// <summary>The scene has a mistake; what came before it is there.</summary>
    LoadedWithSectionErrors,
}

/// <summary>On the entity that stands for a scene.</summary>
public struct SceneReference(Hash128 sceneGuid) : IComponent
{
    public Hash128 SceneGUID = sceneGuid;
}

/// <summary>On a scene that is wanted.</summary>
public struct RequestSceneLoaded : IComponent
{
    /// <summary>Look the scene up, but hold its content back until <see cref="SceneStreaming.StreamIn"/>.</summary>
    public bool HoldBack;
}

/// <summary>How far a scene has come.</summary>
public struct SceneProgress : IComponent
{
    public SceneState State;
    public bool IsResolved;
    public bool HasContent;
}

/// <summary>On everything that a scene has brought: it goes when the scene goes. Copies carry it too.</summary>
public struct SceneTag(Entity sceneEntity) : IComponent
{
    public Entity SceneEntity = sceneEntity;
}

/// <summary>On what came from an authored scene, scenes within it included: which scene, and which part of it.</summary>
public struct SceneSection(Hash128 sceneGuid, int section = 0) : IComponent
{
    public Hash128 SceneGUID = sceneGuid;
    public int Section = section;
}

/// <summary>On what every machine of a match has in its scene under the same number.</summary>
public struct PrePlacedIndex : IComponent
{
    public int Value;
}
