namespace Engine.Audio;

/// <summary>A tune that starts over for ever. Each of its notes is kept once and mixed whenever it is heard, so that minutes of music in
/// stereo take no more memory than the instruments.</summary>
sealed class EndlessTune
{
    /// <param name="Start">In samples from the start of the tune.</param>
    /// <param name="Samples">Sixteen bits each, of which the loudest is full.</param>
    readonly record struct Note(int Start, short[] Samples, float Left, float Right);

    /// <summary>An echo that has less than this left is not heard.</summary>
    const float Faintest = 0.02f;

    readonly Note[] notes;

    public EndlessTune(SoundRecipe recipe)
    {
        var sounds = new Dictionary<(ToneRecipe, string), (short[] samples, float peak)>();
        var written = Synthesizer.Write(recipe, out var seconds);
        Length = (int)(seconds * Synthesizer.Rate) + 1;
        var all = new List<Note>();
        foreach (var one in written)
        {
            if (!sounds.TryGetValue(one.Sound, out var sound))
                sounds[one.Sound] = sound = Synthesizer.Pack(Synthesizer.Make(one.Tone));
            var volume = one.Volume * sound.peak;
            var time = one.Tone.At;
            do
            {
                var (left, right) = Sides(one.Pan);
                all.Add(new Note((int)(time * Synthesizer.Rate), sound.samples, volume * left, volume * right));
                time += recipe.Echo.ElementAtOrDefault(0);
                volume *= recipe.Echo.ElementAtOrDefault(1);
            } while (volume > Faintest * one.Volume * sound.peak);
        }
        notes = [.. all];
        Quieten();
    }

    /// <summary>In samples.</summary>
    public int Length { get; }

    /// <summary>How loud a sound is on the left and on the right: the nearer side is never louder than both were in the middle.</summary>
    /// <param name="pan">From −1, all left, to 1.</param>
    public static (float left, float right) Sides(float pan) =>
        (MathF.Sqrt(1 - Math.Max(0, pan)), MathF.Sqrt(1 + Math.Min(0, pan)));

    /// <summary>Adds what is heard from a moment on: left, right, left, ...</summary>
    public void Mix(int from, Span<float> output)
    {
        var count = output.Length / 2;
        foreach (ref readonly var note in notes.AsSpan())
        {
            // The last time it began early enough to be over, and then each time that it begins again.
            var begin = (note.Start - from) % Length;
            while (begin > -note.Samples.Length)
                begin -= Length;
            for (begin += Length; begin < count; begin += Length)
            {
                var samples = note.Samples.AsSpan(Math.Max(0, -begin));
                var place = Math.Max(0, begin);
                samples = samples[..Math.Min(samples.Length, count - place)];
                for (var i = 0; i < samples.Length; i++)
                {
                    output[(place + i) * 2] += samples[i] * note.Left;
                    output[(place + i) * 2 + 1] += samples[i] * note.Right;
                }
            }
        }
    }

    /// <summary>Where many notes meet they may not be louder than full.</summary>
    void Quieten()
    {
        var peak = 1f;
        var stretch = new float[Synthesizer.Rate * 2];
        for (var from = 0; from < Length; from += Synthesizer.Rate)
        {
            Array.Clear(stretch);
            Mix(from, stretch);
            foreach (var sample in stretch)
                peak = Math.Max(peak, MathF.Abs(sample));
        }
        foreach (ref var note in notes.AsSpan())
            note = note with { Left = note.Left / peak, Right = note.Right / peak };
    }
}
