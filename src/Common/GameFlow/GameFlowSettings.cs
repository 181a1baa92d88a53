namespace Pexa.Common.GameFlow;

/// <summary>Durations of a round's states, in seconds.</summary>
public struct GameFlowSettings : IComponent
{
    public float CutDownTime;

    /// <summary>Duration of the round; if negative, there is no time limit.</summary>
    public float PlayTime;
    public float WaitForReadyTimeout;
    public float WaitForPlayersLoadedToNextStageTimeout;
}

/// <summary>Durations in seconds: for showing the results, and an extra delay before the next level is
/// loaded.</summary>
public struct EndRoundTimeoutSettings : IComponent
{
    public float ShowResultTime;
    public float DelayBeforeLoading;
}

/// <summary>Templates for the state of the match and for the score storage.</summary>
public struct GameFlowSpawner : IComponent
{
    public Entity GameFlowData;
    public Entity ScoreStorageData;
}

/// <summary>The match only runs while an entity with this exists.</summary>
public struct SingleGameOrServerReady : IComponent;

/// <summary>Request to reset the level to its initial state.</summary>
public struct LevelResetRequest : IComponent;

/// <summary>On a player: whether the player is ready to start the current round.</summary>
[Engine.Netcode.Sync]
public struct ReadyToPlay : IComponent
{
    public bool Value;
}

/// <summary>Marks a local world: a game without a server.</summary>
public struct SinglePlayer : IComponent;
