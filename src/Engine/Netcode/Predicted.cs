using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Marks entities that a client simulates ahead of the server.</summary>
public struct Predicted : IComponent
{
    /// <summary>The tick of the server's state that the prediction starts from.</summary>
    public NetworkTick PredictionStartTick;

    /// <summary>Whether a tick has to be predicted. Ticks that the server's state already covers are not.</summary>
    public readonly bool ShouldPredict(NetworkTick tick) =>
        !PredictionStartTick.IsValid || tick.IsNewerThan(PredictionStartTick);
}
