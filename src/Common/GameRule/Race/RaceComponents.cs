namespace Pexa.Common.GameRule.Race;

/// <summary>On the trigger of a checkpoint: its name, and the score for passing it.</summary>
public struct RaceCheckpoint : IComponent
{
    public FixedString32 Name;
    public bool IsReached;
    public int Score;
}

/// <summary>On a racing character: how many checkpoints the character has passed, over all laps.</summary>
[Sync]
public struct RaceCheckpointReachComponent : IComponent
{
    [Sync]
    public bool IsReached;

    [Sync]
    public int Checkpoint;
    public int LastPlayedEffectIndex;
}

/// <summary>On a player: when their character last passed a checkpoint.</summary>
[Sync]
public struct LastCheckpointTime : IComponent
{
    public NetworkTick ReachTime;
}

/// <summary>Singleton with the track of a race; it only exists in levels with a race.</summary>
public struct RaceCheckpointParent : IComponent
{
    public RaceCheckpointParentData Data;
    public int LapCount;
    public float TimeToChangeColor;
    public ImpactEffectActionPreset OnCheckpointPassImpactEffect;
    public ImpactEffectActionPreset OnFinishImpactEffect;

    /// <summary>Number of checkpoints to pass in the whole race.</summary>
    public readonly int CheckpointCount => Data.EntityToIndex.Count * LapCount;
}

/// <summary>The index of each checkpoint within a lap, by name.</summary>
public sealed class RaceCheckpointParentData
{
    public Dictionary<FixedString32, int> EntityToIndex { get; init; } = [];
}

/// <summary>The progress of a team in a race. The index in the list is the team's id.</summary>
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

/// <summary>Points for a co-operative race, by the order of arrival.</summary>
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
