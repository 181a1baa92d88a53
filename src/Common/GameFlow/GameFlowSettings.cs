namespace Pexa.Common.GameFlow;

/// <summary>Seconds that the states of a round last.</summary>
public struct GameFlowSettings : IComponent
{
    public float CutDownTime;

    /// <summary>Negative: the round has no time limit.</summary>
    public float PlayTime;
    public float WaitForReadyTimeout;
    public float WaitForPlayersLoadedToNextStageTimeout;
}

/// <summary>Seconds that results are shown, and that the scene after them waits longer.</summary>
public struct EndRoundTimeoutSettings : IComponent
{
    public float ShowResultTime;
    public float DelayBeforeLoading;
}

/// <summary>What the match state and the score storage are copied from.</summary>
public struct GameFlowSpawner : IComponent
{
    public Entity GameFlowData;
    public Entity ScoreStorageData;
}

/// <summary>The match goes on while an entity with this exists.</summary>
public struct SingleGameOrServerReady : IComponent;

/// <summary>Asks for the level to go back to its start.</summary>
public struct LevelResetRequest : IComponent;

/// <summary>On a player: it is ready to start the current round.</summary>
[Engine.Netcode.Sync]
public struct ReadyToPlay : IComponent
{
    public bool Value;
}

/// <summary>Marks a local world: a game without a server.</summary>
public struct SinglePlayer : IComponent;
