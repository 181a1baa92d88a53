namespace Pexa.Common.GameFlow;

public enum GameFlowState
{
    Startup,
    Prepare,
    Ready,
    Play,
    RoundIsOver,
    GameIsOver,
}

/// <summary>How the match stands; one a world. Only the game flow writes it.</summary>
[Sync]
public struct GameFlowData : IComponent
{
    public byte CurrentStage;
    public byte Round;

    /// <summary>Set when a round ends and no stage can follow it.</summary>
    public bool LastStage;
    public bool LastGameRound;
    public NetworkTick StateChangeTick;
    public GameFlowState CurrentState;

    /// <summary>Until when the current wait lasts at most: for the players, then for the countdown.</summary>
    public NetworkTick StartTime;

    /// <summary>When the round ends by time; after it, when it ended.</summary>
    public NetworkTick EndTime;
    public NetworkTick StartNextRoundTime;
    public RoundContext RoundCtx;
}

/// <summary>Quotas of the current round.</summary>
public struct RoundContext
{
    public byte PlayersToStart;
    public byte TeamsToStart;
    public byte TeamsToPass;
    public byte TeamSize;
    public byte PlayersToPassMax;
    public bool AllRealPlayerPassed;
}

/// <summary>The state of the match as the scene between two rounds keeps it.</summary>
public struct SingletoneToClone : IComponent
{
    public GameFlowData GameFlowData;
    public ScoreStorageComponent[] ScoreStorageComponents;
}
