namespace Pexa.Common.GameRule.Race;

/// <summary>On the trigger of a checkpoint.</summary>
public struct RaceCheckpoint : IComponent
{
    public FixedString32 Name;
    public bool IsReached;
    public int Score;
}

/// <summary>On a racing character: how many checkpoints it has passed, laps included.</summary>
[Sync]
public struct RaceCheckpointReachComponent : IComponent
{
    [Sync]
    public bool IsReached;

    [Sync]
    public int Checkpoint;
    public int LastPlayedEffectIndex;
}

/// <summary>On a player: when it last passed a checkpoint.</summary>
[Sync]
public struct LastCheckpointTime : IComponent
{
    public NetworkTick ReachTime;
}

/// <summary>The track of a race; one a level that is a race.</summary>
public struct RaceCheckpointParent : IComponent
{
    public RaceCheckpointParentData Data;
    public int LapCount;
    public float TimeToChangeColor;
    public ImpactEffectActionPreset OnCheckpointPassImpactEffect;
    public ImpactEffectActionPreset OnFinishImpactEffect;

    /// <summary>How many checkpoints one passes in the whole race.</summary>
    public readonly int CheckpointCount => Data.EntityToIndex.Count * LapCount;
}

/// <summary>Place of each checkpoint in the lap, by name.</summary>
public sealed class RaceCheckpointParentData
{
    public Dictionary<FixedString32, int> EntityToIndex { get; init; } = [];
}

/// <summary>How far a team has come; its place in the list is the team's id.</summary>
[Sync]
public struct RaceStorageComponent : IBufferElement
{
    public byte PointIndex;
    public int Score;
    public NetworkTick AllPassedTick;

    public void Reset()
    {
        Score = 0;
        PointIndex = 0;
    }
}

/// <summary>Points by place in a co-operative race.</summary>
public struct RaceCoopScoreTable : IComponent
{
    public RaceCoopScoreTableData Data;
}

public sealed class RaceCoopScoreTableData
{
    public int[] Score { get; init; } = [];
}

public struct RacePassIndex : IComponent
{
    public int PassIndex;
}
