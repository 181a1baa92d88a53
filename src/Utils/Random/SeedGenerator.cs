namespace Pexa.Utils.Random;

public static class SeedGenerator
{
    /// <summary>A seed from the clock, never 0.</summary>
    public static uint SeedFromUnixTime()
    {
        var time = (ulong)DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        var seed = (uint)time ^ (uint)(time >> 32);
        return seed == 0 ? 1 : seed;
    }
}
