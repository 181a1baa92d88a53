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

/// <summary>Singleton with the state of the match. Only the game flow writes it.</summary>
[Sync]
public struct GameFlowData : IComponent
{
    public byte CurrentStage;
    public byte Round;

    /// <summary>Whether the round that has just ended was the last, because no other stage can follow.</summary>
    public bool LastStage;
    public bool LastGameRound;
    public NetworkTick StateChangeTick;
    public GameFlowState CurrentState;

    /// <summary>End of the current wait: first for the players, then for the countdown.</summary>
    public NetworkTick StartTime;

    /// <summary>Tick at which the round ends by time. After the round, the tick at which it ended.</summary>
    public NetworkTick EndTime;
    public NetworkTick StartNextRoundTime;
    public RoundContext RoundCtx;
}

/// <summary>Numbers of players and teams for the current round.</summary>
public struct RoundContext
{
    public byte PlayersToStart;
    public byte TeamsToStart;
    public byte TeamsToPass;
    public byte TeamSize;
    public byte PlayersToPassMax;
    public bool AllRealPlayerPassed;
}

/// <summary>Copy of the match's state, which is kept during the scene between two rounds.</summary>
public struct SingletoneToClone : IComponent
{
    public GameFlowData GameFlowData;
    public ScoreStorageComponent[] ScoreStorageComponents;
}
