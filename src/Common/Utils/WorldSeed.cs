using Pexa.Utils.Random;

namespace Pexa.Common.Utils;

/// <summary>Set before the systems of a world are made, it takes the place of the clock as the source of chance: the
/// same seed gives the same match.</summary>
public struct WorldSeed(uint value) : IComponent
{
    public uint Value = value;
}

public static class WorldSeedExtensions
{
    /// <summary>A seed for a system of this world, never 0.</summary>
    public static uint NewSeed(this World world) =>
        world.TrySingleton(out WorldSeed seed) ? Math.Max(1, seed.Value) : SeedGenerator.SeedFromUnixTime();
}
