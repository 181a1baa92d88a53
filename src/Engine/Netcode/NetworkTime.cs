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

    /// <summary>Set when a tick is simulated for the first time, and not when it is replayed after a correction.
    /// Entities from templates marked <see cref="ReplicaKind.Predicted"/> are created in replays too.</summary>
    FirstTimeFullyPredicting = 64,
}

/// <summary>Singleton with the current time of the world in ticks.</summary>
public struct NetworkTime : IComponent
{
    public NetworkTick ServerTick;
    public float ServerTickFraction;
    public NetworkTick InterpolationTick;
    public NetworkTick InputTargetTick;
    public int SimulationStepBatchSize;
    public double ElapsedNetworkTime;
    public NetworkTimeFlags Flags;

    public readonly bool IsPartialTick => ServerTickFraction < 1;
    public readonly bool InPredictionLoop => (Flags & NetworkTimeFlags.InPredictionLoop) != 0;
    public readonly bool IsFirstTimeFullyPredictingTick => (Flags & NetworkTimeFlags.FirstTimeFullyPredicting) != 0;
}

/// <summary>Singleton with the number of ticks per second. A world without it uses the default values.</summary>
public struct TickRate() : IComponent
{
    public int SimulationTickRate = 60;
    public int NetworkTickRate = 60;

    public readonly float Step => 1f / SimulationTickRate;
}
