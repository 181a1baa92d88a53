namespace Engine.Maths;

/// <summary>The random number generator of the simulation. It is small, copied by value, and gives the same numbers on
/// every machine. Each number is made from the current state, which then advances.</summary>
public struct XorShift
{
    public uint State;

    /// <summary>Creates a generator from a seed, and advances it once. With a seed of 0, all numbers are 0.</summary>
    public XorShift(uint seed) => State = Step(seed);

    /// <summary>Creates a generator with a given state.</summary>
    public static XorShift At(uint state) => new() { State = state };

    public static uint Step(uint state)
    {
        state ^= state << 13;
        state ^= state >> 17;
        return state ^ state << 5;
    }

    public uint Next()
    {
        var drawn = State;
        State = Step(drawn);
        return drawn;
    }

    /// <summary>A number from 0 to below 1.</summary>
    public float NextFloat() => (Next() >> 9) * (1f / (1 << 23));

    public float NextFloat(float min, float max) => min + (max - min) * NextFloat();

    /// <summary>A whole number from 0 to below the count.</summary>
    public int NextInt(int count) => (int)((ulong)Next() * (uint)count >> 32);

    public int NextInt(int min, int max) => min + NextInt(max - min);
}
