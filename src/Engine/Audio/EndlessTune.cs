namespace Engine.Audio;

/// <summary>A tune that repeats for ever, but never quite the same. The samples of each note are stored once and mixed
/// whenever the note is heard. So minutes of stereo music take no more memory than the instruments.</summary>
sealed class EndlessTune
{
    /// <param name="Start">Number of samples from the start of the tune.</param>
    /// <param name="Samples">16-bit samples, scaled so that the loudest has the greatest value.</param>
    /// <param name="Musician">Null for a note that always sounds the same.</param>
    readonly record struct Note(int Start, short[] Samples, float Left, float Right, Musician? Musician);

    /// <summary>Echoes that are quieter than this share of the note are left out.</summary>
    const float Faintest = 0.02f;

    /// <summary>After so many repeats, musicians play as they did at first.</summary>
    const int Repeats = 16;

    /// <summary>They are never late by more samples.</summary>
    const int Latest = Synthesizer.Rate / 40;

    /// <summary>Samples in half a wave of those tones that depend most on how hard a note is played.</summary>
    const int Touch = 5;

    /// <summary>All notes in the order of their start, so that those which are heard stand together.</summary>
    readonly Note[] notes;
    readonly int[] begins;
    readonly int longest;
    readonly int[] starts;
    readonly int? climax;
    readonly double phrase,
        beat;

    /// <summary>Number of samples until the tune repeats.</summary>
    readonly int repeat;

    public EndlessTune(SoundRecipe recipe)
    {
        var written = Synthesizer.Write(recipe, out var seconds);
        var sounds = written
            .DistinctBy(tone => tone.Sound)
            .AsParallel()
            .ToDictionary(tone => tone.Sound, tone => Synthesizer.Pack(Synthesizer.Make(tone.Tone)));
        repeat = (int)(seconds * Synthesizer.Rate) + 1;
        var tune = recipe.Tune!;
        int StartOf(int section) =>
            (int)(tune.Sections.Take(section).Sum(tune.StepsOf) * tune.SecondsPerStep * Synthesizer.Rate);
        starts =
        [
            .. from section in tune.Sections.Index()
            where tune.Starts.Contains(section.Item)
            from time in Enumerable.Range(0, Repeats)
            select StartOf(section.Index) + time * repeat,
        ];
        climax = Array.LastIndexOf(tune.Sections, tune.Climax) is >= 0 and var index ? StartOf(index) : null;
        phrase = tune.StepsPerPhrase * tune.SecondsPerStep * Synthesizer.Rate;
        beat = tune.StepsPerBeat * tune.SecondsPerStep * Synthesizer.Rate;
        var allNotes = new List<Note>();
        foreach (var tone in written)
        {
            var (samples, peak) = sounds[tone.Sound];
            var volume = tone.Volume * peak;
            var time = tone.Tone.At;
            var pan = tone.Pan;
            do
            {
                var (left, right) = StereoGains(pan);
                allNotes.Add(
                    new Note((int)(time * Synthesizer.Rate), samples, volume * left, volume * right, tone.Musician)
                );
                // The echo comes from the other side.
                pan = -pan;
                time += recipe.Echo.ElementAtOrDefault(0);
                volume *= Math.Min(recipe.Echo.ElementAtOrDefault(1), SoundRecipe.MaxEcho);
            } while (volume > Faintest * tone.Volume * peak);
        }
        notes = [.. allNotes.OrderBy(note => note.Start)];
        begins = Array.ConvertAll(notes, note => note.Start);
        longest = notes.Select(note => note.Samples.Length).DefaultIfEmpty().Max() + Latest;
        LimitVolume();
    }

    /// <summary>Number of samples until the tune sounds as it did at first.</summary>
    public int Length => repeat * Repeats;

    /// <summary>Chooses the sample with which the tune begins.</summary>
    public int Start(Random random) => starts.Length == 0 ? 0 : starts[random.Next(starts.Length)];

    /// <summary>Number of samples until the next beat.</summary>
    public double SamplesToBeat(double position) => beat - position % repeat % beat;

    public bool IsInClimax(int position) => position % repeat >= climax;

    /// <summary>Says where the tune goes on instead, and after how many samples, if a phrase ends within the next ones, and
    /// the climax is to begin, or would begin too early.</summary>
    public (int ahead, int target)? Turn(int position, int samples, bool isClimax)
    {
        var nextRepeat = (position / repeat + 1) * repeat;
        position %= repeat;
        var next = (int)(Math.Ceiling((position + 1) / phrase) * phrase);
        if (climax is not { } start || next > position + samples)
            return null;
        // Each section begins at a whole sample, but not each phrase.
        var leadsToClimax = next > start - 2 && next < repeat - 2;
        return leadsToClimax == isClimax ? null : (next - position, nextRepeat + (isClimax ? start : 0));
    }

    /// <summary>The volume on the left and on the right. Neither is ever louder than for a sound in the
    /// middle.</summary>
    /// <param name="pan">From −1 (only left) to 1 (only right).</param>
    public static (float left, float right) StereoGains(float pan) =>
        (MathF.Sqrt(1 - Math.Max(0, pan)), MathF.Sqrt(1 + Math.Min(0, pan)));

    /// <summary>Adds the samples from a given position of the tune to the output, which holds left and right in
    /// turn.</summary>
    public void Mix(int from, Span<float> output)
    {
        // Notes of earlier repeats may still ring.
        var lastEnd = begins.LastOrDefault() + longest;
        for (var time = (from - lastEnd) / repeat - 1; time * repeat < from + output.Length / 2; time++)
        {
            var position = from - time * repeat;
            var index = Array.BinarySearch(begins, position - longest);
            for (index = index < 0 ? ~index : index; index < notes.Length; index++)
            {
                if (begins[index] >= position + output.Length / 2)
                    break;
                Mix(notes[index], begins[index] - position, (time + Length) % Repeats, output);
            }
        }
    }

    /// <param name="begin">Number of samples from the start of the output; negative if the note began before.</param>
    /// <param name="time">How often the tune has been played before.</param>
    static void Mix(in Note note, int begin, int time, Span<float> output)
    {
        var (strength, late, dullness) = note.Musician?.Play(time) ?? (1, 0, 0);
        if (strength == 0)
            return;
        begin += (int)(late * Synthesizer.Rate);
        var left = note.Left * strength;
        var right = note.Right * strength;
        var samples = note.Samples;
        var end = Math.Min(samples.Length, output.Length / 2 - begin);
        for (var i = Math.Max(0, -begin); i < end; i++)
        {
            var sample = samples[i] - (samples[i] - (i < Touch ? 0 : samples[i - Touch])) * dullness;
            output[(begin + i) * 2] += sample * left;
            output[(begin + i) * 2 + 1] += sample * right;
        }
    }

    /// <summary>Makes all notes quieter if several at the same time would be louder than possible.</summary>
    void LimitVolume()
    {
        const int Piece = Synthesizer.Rate / 5;
        var peak = Enumerable
            .Range(0, repeat / Piece + 1)
            .AsParallel()
            .Max(piece =>
            {
                var output = new float[Piece * 2];
                Mix(piece * Piece, output);
                return Math.Max(output.Max(), -output.Min());
            });
        foreach (ref var note in notes.AsSpan())
            note = note with { Left = note.Left / Math.Max(1, peak), Right = note.Right / Math.Max(1, peak) };
    }
}
