namespace Pexa.Common.LevelManagement;

/// <summary>Which map is asked for, and which is there; one a world.</summary>
public struct LoadLevelSystemData : IComponent
{
    /// <summary>Set it to ask for a map; it is cleared when the load starts.</summary>
    public Hash128 SceneToLoadGuid;
    public int LevelToLoadId;

    /// <summary>Load beside the current map and wait to be activated.</summary>
    public bool PreloadScene;
    public Hash128 LoadedSceneHash;
    public int LoadedLevelId;
    public bool Loaded;
    public Entity PreloadedScene;
    public Entity SceneEntity;
}

/// <summary>Exists while a map is there to be played on.</summary>
public struct LevelMapLoaded : IComponent;

/// <summary>On the request for shared data once all of it is in.</summary>
public struct SharedDataLoaded : IComponent;

/// <summary>The match's shared data is there.</summary>
public struct SharedData : IComponent;
