using Engine.Entities;

namespace Engine.Netcode;

/// <summary>On a client, on what it simulates ahead of the server.</summary>
public struct Predicted : IComponent
{
    /// <summary>The tick of the server's state that the prediction starts from.</summary>
    public NetworkTick PredictionStartTick;

    /// <summary>What the server has already told for a tick is not predicted again.</summary>
    public readonly bool ShouldPredict(NetworkTick tick) =>
        !PredictionStartTick.IsValid || tick.IsNewerThan(PredictionStartTick);
}
