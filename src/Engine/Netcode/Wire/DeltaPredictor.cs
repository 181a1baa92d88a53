namespace Engine.Netcode;

/// <summary>Guesses a number at a tick from its values at three earlier ones. Whole numbers only, so that both ends guess alike to the
/// bit. Each of the four ticks must be newer than the next.</summary>
public readonly struct DeltaPredictor(NetworkTick tick, NetworkTick newest, NetworkTick middle, NetworkTick oldest)
{
    readonly int pastShare = 16 * newest.TicksSince(middle) / middle.TicksSince(oldest);
    readonly int nextShare = 16 * tick.TicksSince(newest) / newest.TicksSince(middle);

    /// <summary>A number goes on as it went only where that would have been the better guess the last time.</summary>
    public int Predict(int newest, int middle, int oldest)
    {
        var step = newest - middle;
        var expected = pastShare * (middle - oldest) / 16;
        return Math.Abs((long)(step - expected)) < Math.Abs((long)step) ? newest + nextShare * step / 16 : newest;
    }
}
