using Engine.Scenes;

namespace Pexa.Common.LevelManagement;

/// <summary>Asks for the scenes that every match needs, before any level.</summary>
public struct SubSceneLoadRequest : IComponent
{
    /// <summary>Start all at once; otherwise one after the other.</summary>
    public bool Parallel;
}

public struct SubSceneToLoad : IBufferElement
{
    public Hash128 SceneGUID;

    /// <summary>Seconds of real time since the program started.</summary>
    public double LoadStartTime;

    /// <summary>Milliseconds.</summary>
    public double LoadDuration;
    public bool Loaded;
}

/// <summary>A scene within a map, and how far it has come.</summary>
public readonly record struct SubSceneInfo(Entity SubSceneEntity, SceneReference SceneReference, SceneState State)
{
    public bool IsLoadedSuccessfully => State == SceneState.LoadedSuccessfully;

    public override string ToString() => $"{SceneReference.SceneGUID} is {State} ({SubSceneEntity})";
}
