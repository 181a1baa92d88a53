using Pexa.Utils.Random;

namespace Pexa.Common.Utils;

/// <summary>Singleton with the random seed of a world. If it is set before the world's systems are created, they use it
/// instead of the clock, so that the same seed leads to the same match.</summary>
public struct WorldSeed(uint value) : IComponent
{
    public uint Value = value;
}

public static class WorldSeedExtensions
{
    /// <summary>Returns a random seed for a system of this world. It is never 0. Small numbers are spread: they would all begin with
    /// the same draws.</summary>
    public static uint NewSeed(this World world) =>
        world.TrySingleton(out WorldSeed seed)
            ? Math.Max(1, unchecked(seed.Value * 2654435769))
            : SeedGenerator.SeedFromUnixTime();
}
