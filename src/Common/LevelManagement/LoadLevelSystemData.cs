namespace Pexa.Common.LevelManagement;

/// <summary>Singleton that says which map is requested, and which is loaded.</summary>
public struct LoadLevelSystemData : IComponent
{
    /// <summary>Set this to request a map. It is cleared when loading starts.</summary>
    public Hash128 SceneToLoadGuid;
    public int LevelToLoadId;

    /// <summary>Whether to keep the current map, and hold the new one ready until it is activated.</summary>
    public bool PreloadScene;
    public Hash128 LoadedSceneHash;
    public int LoadedLevelId;
    public bool Loaded;
    public Entity PreloadedScene;
    public Entity SceneEntity;
}

/// <summary>Singleton that exists while a map is loaded and can be played.</summary>
public struct LevelMapLoaded : IComponent;

/// <summary>Added to the request for shared data once all of it is loaded.</summary>
public struct SharedDataLoaded : IComponent;

/// <summary>Singleton that exists once the match's shared data is loaded.</summary>
public struct SharedData : IComponent;
