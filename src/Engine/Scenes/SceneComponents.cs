using Engine.Entities;

namespace Engine.Scenes;

public enum SceneState
{
    Unloaded,
    Loading,

    /// <summary>Everything requested is loaded. For a scene whose content is held back, that is only its
    /// name.</summary>
    LoadedSuccessfully,

    /// <summary>There is no such scene.</summary>
    FailedLoadingSceneHeader,

    /// <summary>The scene has an error. What was built before the error exists.</summary>
    LoadedWithSectionErrors,
}

/// <summary>Identifies the scene that an entity stands for.</summary>
public struct SceneReference(Hash128 sceneGuid) : IComponent
{
    public Hash128 SceneGUID = sceneGuid;
}

/// <summary>Requests that the scene of this entity is loaded.</summary>
public struct RequestSceneLoaded : IComponent
{
    /// <summary>When true, the scene is looked up, but its content is not loaded until
    /// <see cref="SceneStreaming.StreamIn"/>.</summary>
    public bool HoldBack;
}

/// <summary>How far the loading of a scene has got.</summary>
public struct SceneProgress : IComponent
{
    public SceneState State;
    public bool IsResolved;
    public bool HasContent;
}

/// <summary>Marks everything that a scene has created, which is destroyed with the scene. Copies have it too.</summary>
public struct SceneTag(Entity sceneEntity) : IComponent
{
    public Entity SceneEntity = sceneEntity;
}

/// <summary>Tells which authored scene an entity came from, and which section of it. It is also on entities of scenes
/// within scenes.</summary>
public struct SceneSection(Hash128 sceneGuid, int section = 0) : IComponent
{
    public Hash128 SceneGUID = sceneGuid;
    public int Section = section;
}

/// <summary>A number for entities that are part of a scene. Every machine of a match has the same entity under the same
/// number.</summary>
public struct PrePlacedIndex : IComponent
{
    public int Value;
}
