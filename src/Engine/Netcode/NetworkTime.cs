using Engine.Entities;

namespace Engine.Netcode;

[Flags]
public enum NetworkTimeFlags
{
    InPredictionLoop = 1,
    FirstPredictionTick = 4,
    FinalPredictionTick = 8,
    FinalFullPredictionTick = 16,
    CatchUp = 32,

    /// <summary>This tick is simulated whole for the first time; a replay after a correction does not have it. Entities
    /// from templates marked <see cref="ReplicaKind.Predicted"/> are made in replays too.</summary>
    FirstTimeFullyPredicting = 64,
}

/// <summary>Where the world stands in time. One a world.</summary>
public struct NetworkTime : IComponent
{
    public NetworkTick ServerTick;
    public float ServerTickFraction;
    public NetworkTick InterpolationTick;
    public float InterpolationTickFraction;
    public NetworkTick InputTargetTick;
    public int SimulationStepBatchSize;
    public double ElapsedNetworkTime;
    public NetworkTimeFlags Flags;

    public readonly bool IsPartialTick => ServerTickFraction < 1;
    public readonly bool InPredictionLoop => (Flags & NetworkTimeFlags.InPredictionLoop) != 0;
    public readonly bool IsFirstTimeFullyPredictingTick => (Flags & NetworkTimeFlags.FirstTimeFullyPredicting) != 0;
    public readonly bool IsFinalPredictionTick => (Flags & NetworkTimeFlags.FinalPredictionTick) != 0;
}

/// <summary>How many ticks a second the match has. One a world; without it the defaults hold.</summary>
public struct TickRate() : IComponent
{
    public int SimulationTickRate = 60;
    public int NetworkTickRate = 60;

    public readonly float Step => 1f / SimulationTickRate;
}
