namespace Pexa.Utils.Random;

public static class SeedGenerator
{
    /// <summary>Returns a random seed from the current time, never 0.</summary>
    public static uint SeedFromUnixTime()
    {
        var time = (ulong)DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        var seed = (uint)time ^ (uint)(time >> 32);
        return seed == 0 ? 1 : seed;
    }
}
