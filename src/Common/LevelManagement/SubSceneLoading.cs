using Engine.Scenes;

namespace Pexa.Common.LevelManagement;

/// <summary>Request to load the scenes that each match needs, before any level.</summary>
public struct SubSceneLoadRequest : IComponent
{
    /// <summary>Whether to load all scenes at once instead of one after the other.</summary>
    public bool Parallel;
}

public struct SubSceneToLoad : IBufferElement
{
    public Hash128 SceneGUID;

    /// <summary>Start of loading, in seconds since the program started.</summary>
    public double LoadStartTime;

    /// <summary>Duration of loading in milliseconds; -1 if it failed.</summary>
    public double LoadDuration;
    public bool Loaded;
}

/// <summary>A scene within a map, and its loading state.</summary>
public readonly record struct SubSceneInfo(Entity SubSceneEntity, SceneReference SceneReference, SceneState State)
{
    public bool IsLoadedSuccessfully => State == SceneState.LoadedSuccessfully;

    public override string ToString() => $"{SceneReference.SceneGUID} is {State} ({SubSceneEntity})";
}
