namespace Engine.Netcode;

/// <summary>Predicts a number at a tick from its values at three earlier ticks. It only uses whole numbers, so that
/// both sides get exactly the same. Each of the four ticks must be newer than the next.</summary>
public readonly struct DeltaPredictor(NetworkTick tick, NetworkTick newest, NetworkTick middle, NetworkTick oldest)
{
    readonly int pastShare = 16 * newest.TicksSince(middle) / middle.TicksSince(oldest);
    readonly int nextShare = 16 * tick.TicksSince(newest) / newest.TicksSince(middle);

    /// <summary>Assumes that the number keeps changing at the same rate, but only if that would have been the better
    /// guess last time. Otherwise it assumes no change.</summary>
    public int Predict(int newest, int middle, int oldest)
    {
        var step = newest - middle;
        var expected = pastShare * (middle - oldest) / 16;
        return Math.Abs((long)(step - expected)) < Math.Abs((long)step) ? newest + nextShare * step / 16 : newest;
    }
}
