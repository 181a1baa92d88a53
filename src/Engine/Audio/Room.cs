namespace Engine.Audio;

/// <summary>The walls around the listener, which throw sounds back. That makes a sound as wide as a place, even one that
/// is the same on both sides. Each wall answers on one side and passes on to the others what it heard.</summary>
sealed class Room
{
    /// <summary>Samples until each wall answers: first one on the left, then one on the right, and so on. The first
    /// answers come late enough to leave a sound its attack. No length divides another, or a pitch would be
    /// heard.</summary>
    static readonly int[] Walls = [499, 571, 719, 661, 953, 1031, 1361, 1223];

    /// <summary>What a wall remembers: a power of two above the longest time.</summary>
    const int Memory = 2048;

    /// <summary>Share of each change that walls throw back. They swallow high notes.</summary>
    const float Brightness = 0.55f;

    /// <summary>Share of the way in which the memory of the low notes follows each sample. Those pass through walls, so that
    /// they stay in the middle.</summary>
    const float Lowness = 0.03f;

    /// <summary>Quieter answers are not heard.</summary>
    const float Faintest = 1e-5f;

    readonly float[] memory = new float[Walls.Length * Memory],
        answers = new float[Walls.Length],
        kept = new float[Walls.Length],
        low = new float[2];
    int now,
        silence = Memory;

    /// <summary>Adds the answers to the samples, which hold left and right in turn.</summary>
    /// <param name="heard">What the walls hear: the samples themselves, or as many others.</param>
    /// <param name="seconds">How long a sound is heard after its end.</param>
    /// <param name="volume">Share of each sound that reaches the walls.</param>
    public void Answer(Span<float> samples, ReadOnlySpan<float> heard, float seconds, float volume)
    {
        if (silence >= Memory && (volume == 0 || !heard.ContainsAnyExcept(0)))
            return;
        for (var wall = 0; wall < Walls.Length; wall++)
            kept[wall] = MathF.Pow(0.001f, Walls[wall] / (seconds * Synthesizer.Rate));
        for (var i = 0; i < samples.Length; i += 2, now++)
        {
            var sum = 0f;
            for (var wall = 0; wall < Walls.Length; wall++)
            {
                var past = memory[wall * Memory + ((now - Walls[wall]) & (Memory - 1))];
                sum += answers[wall] += (past - answers[wall]) * Brightness;
            }
            var isHeard = MathF.Abs(sum) + MathF.Abs(heard[i]) + MathF.Abs(heard[i + 1]) > Faintest;
            silence = isHeard ? 0 : silence + 1;
            // All that is heard goes on, but to other walls.
            var shared = sum * 2 / Walls.Length;
            for (var side = 0; side < 2; side++)
                low[side] += (heard[i + side] - low[side]) * Lowness;
            for (var wall = 0; wall < Walls.Length; wall++)
                memory[wall * Memory + (now & (Memory - 1))] =
                    (heard[i + wall % 2] - low[wall % 2]) * volume + (answers[wall] - shared) * kept[wall];
            for (var wall = 0; wall < Walls.Length; wall++)
                samples[i + wall % 2] += answers[wall];
        }
    }
}
