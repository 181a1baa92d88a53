namespace Engine.Maths;

/// <summary>The random generator of the simulation: small, copied by value, the same on every machine. A draw uses the
/// state as it stands and then steps it.</summary>
public struct XorShift
{
    public uint State;

    /// <summary>Takes the seed and steps once. A seed of 0 yields nothing but zeros.</summary>
    public XorShift(uint seed) => State = Step(seed);

    /// <summary>A generator that stands at a given state.</summary>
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

    /// <summary>At least 0, below 1.</summary>
    public float NextFloat() => (Next() >> 9) * (1f / (1 << 23));

    public float NextFloat(float min, float max) => min + (max - min) * NextFloat();

    /// <summary>A whole number from 0 up to, but not including, the count.</summary>
    public int NextInt(int count) => (int)((ulong)Next() * (uint)count >> 32);

    public int NextInt(int min, int max) => min + NextInt(max - min);
}
