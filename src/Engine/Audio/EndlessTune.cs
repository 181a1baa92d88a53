using System.Buffers;
using Engine.Hosting;

namespace Engine.Audio;

/// <summary>A tune that repeats for ever, but never quite the same. A worker computes each tone shortly before it is heard. So
/// minutes of stereo music take no more memory than a few seconds.</summary>
sealed class EndlessTune
{
    /// <summary>Notes that sound the same share a tone.</summary>
    sealed class Tone(ToneRecipe recipe)
    {
        /// <summary>Number of samples.</summary>
        public readonly int Length = Synthesizer.LengthOf(recipe);

        /// <summary>What restores the samples, which are scaled so that the loudest has the greatest value.</summary>
        public float Scale;

        /// <summary>Null before the tone is computed, and after it is forgotten.</summary>
        public volatile short[]? Samples;

        public void Make()
        {
            var samples = Pool.Rent(Length);
            Scale = Synthesizer.Make(recipe, samples.AsSpan(0, Length));
            Samples = samples;
        }
    }

    /// <param name="Start">Number of samples from the start of the tune.</param>
    /// <param name="Musician">Null for a note that always sounds the same.</param>
    readonly record struct Note(int Start, Tone Tone, float Left, float Right, Musician? Musician);

    /// <param name="Begin">Number of samples until it begins; negative if it already has.</param>
    readonly record struct HeardNote(Note Note, int Begin, float Strength, float Dullness);

    /// <summary>Echoes that are quieter than this share of the note are left out.</summary>
    const float Faintest = 0.02f;

    /// <summary>After so many repeats, musicians play as they did at first.</summary>
    const int Repeats = 16;

    /// <summary>They are never late by more samples.</summary>
    const int Latest = Synthesizer.Rate / 40;

    /// <summary>Samples in half a wave of those tones that depend most on how hard a note is played.</summary>
    const int Touch = 5;

    /// <summary>Tones are computed for so many samples ahead, whenever a third of them has been played.</summary>
    const int Ahead = Synthesizer.Rate * 3;

    static readonly ArrayPool<short> Pool = ArrayPool<short>.Create();
    readonly SoundRecipe recipe;
    readonly int? climax;
    readonly double phrase,
        beat;

    /// <summary>Number of samples until the tune repeats.</summary>
    readonly int repeat;

    /// <summary>All notes in the order of their start, so that those which are heard stand together. Null until the worker has
    /// read them.</summary>
    volatile Note[]? notes;
    int[] begins = [];
    int longest;
    Task computing = Task.CompletedTask;

    /// <summary>The position for which tones were computed last.</summary>
    int computedFrom = -Ahead;

    /// <summary>The tones that have samples.</summary>
    HashSet<Tone> made = [];

    /// <summary>Samples of tones that were forgotten last. The sound card may still read them, so they are not used again at
    /// once.</summary>
    readonly List<short[]> forgotten = [];

    /// <summary>Chooses where the tune begins.</summary>
    public EndlessTune(SoundRecipe recipe, Random random)
    {
        this.recipe = recipe;
        var tune = recipe.Tune!;
        var steps = Array.ConvertAll(tune.Sections, tune.StepsOf);
        int StartOf(int section) => (int)(steps.Take(section).Sum() * tune.SecondsPerStep * Synthesizer.Rate);
        repeat = StartOf(steps.Length) + 1;
        climax = Array.LastIndexOf(tune.Sections, tune.Climax) is >= 0 and var index ? StartOf(index) : null;
        phrase = tune.StepsPerPhrase * tune.SecondsPerStep * Synthesizer.Rate;
        beat = tune.StepsPerBeat * tune.SecondsPerStep * Synthesizer.Rate;
        int[] starts =
        [
            .. from section in tune.Sections.Index()
            where tune.Starts.Contains(section.Item)
            from time in Enumerable.Range(0, Repeats)
            select StartOf(section.Index) + time * repeat,
        ];
        Start = starts.Length == 0 ? 0 : starts[random.Next(starts.Length)];
    }

    /// <summary>The sample with which the tune begins.</summary>
    public int Start { get; }

    /// <summary>Number of samples until the tune sounds as it did at first.</summary>
    public int Length => repeat * Repeats;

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

    /// <summary>Lets a worker compute the tune's first second, so that it can start on time.</summary>
    public void PrepareStart() => LetCompute(Heard(Start, Ahead / 3), Environment.ProcessorCount);

    /// <summary>Lets a worker compute the tones that are heard soon, and forget all others. Returns whether those of the next
    /// samples are there.</summary>
    /// <param name="canWait">Whether to wait for the worker.</param>
    public bool Prepare(int position, int samples, bool canWait)
    {
        if (computing.IsFaulted)
        {
            Log.Once(LogLevel.Error, $"A tune is silent. {computing.Exception?.InnerException?.Message}");
            return false;
        }
        var isReady = AreMade(Heard(position, samples));
        if (computing.IsCompleted && (!isReady || (uint)(position - computedFrom) > Ahead / 3))
        {
            computedFrom = position;
            // While the tune plays, one processor has time enough; but its first tones are waited for.
            LetCompute(Soon(position, Math.Max(samples, Ahead)), isReady ? 1 : Environment.ProcessorCount);
        }
        if (canWait)
            computing.Wait();
        return isReady || AreMade(Heard(position, samples));
    }

    /// <summary>Forgets all tones, since nobody hears the tune.</summary>
    public void Forget()
    {
        if (computing.IsCompleted && made.Count + forgotten.Count > 0)
            Keep([]);
    }

    /// <summary>Lets a worker compute the tones of some notes, and forget all others. It gets a thread of its own, since those
    /// of the pool may be busy for seconds while a level loads.</summary>
    void LetCompute(IEnumerable<HeardNote> heard, int workers) =>
        computing = Task.Factory.StartNew(
            () => Compute(heard, workers),
            CancellationToken.None,
            TaskCreationOptions.LongRunning,
            TaskScheduler.Default
        );

    /// <param name="heard">Is only listed here, once the notes have been read.</param>
    void Compute(IEnumerable<HeardNote> heard, int workers)
    {
        notes ??= ReadNotes();
        var needed = heard.Select(note => note.Note.Tone).ToHashSet();
        Parallel.ForEach(
            needed.Where(tone => tone.Samples == null),
            new ParallelOptions { MaxDegreeOfParallelism = workers },
            tone => tone.Make()
        );
        Keep(needed);
    }

    void Keep(HashSet<Tone> needed)
    {
        forgotten.ForEach(samples => Pool.Return(samples));
        forgotten.Clear();
        foreach (var tone in made.Except(needed))
        {
            forgotten.Add(tone.Samples!);
            tone.Samples = null;
        }
        made = needed;
    }

    Note[] ReadNotes()
    {
        var tones = new Dictionary<(ToneRecipe, string), Tone>();
        var read = new List<Note>();
        foreach (var written in Synthesizer.Write(recipe, out _))
        {
            if (!tones.TryGetValue(written.Sound, out var tone))
                tones[written.Sound] = tone = new Tone(written.Tone);
            var volume = written.Volume;
            var time = written.Tone.At;
            var pan = written.Pan;
            do
            {
                var (left, right) = StereoGains(pan);
                read.Add(
                    new Note((int)(time * Synthesizer.Rate), tone, volume * left, volume * right, written.Musician)
                );
                // The echo comes from the other side.
                pan = -pan;
                time += recipe.Echo.ElementAtOrDefault(0);
                volume *= Math.Min(recipe.Echo.ElementAtOrDefault(1), SoundRecipe.MaxEcho);
            } while (volume > Faintest * written.Volume);
        }
        var sorted = read.OrderBy(note => note.Start).ToArray();
        begins = Array.ConvertAll(sorted, note => note.Start);
        longest = tones.Values.Select(tone => tone.Length).DefaultIfEmpty().Max() + Latest;
        return sorted;
    }

    bool AreMade(IEnumerable<HeardNote> heard) =>
        notes != null && heard.All(heardNote => heardNote.Note.Tone.Samples != null);

    /// <summary>Lists the notes that are heard from a position on, and also those that are if the tune turns at the end of the
    /// phrase.</summary>
    IEnumerable<HeardNote> Soon(int position, int samples)
    {
        var next = Heard(position, samples);
        var end = (int)phrase + 2;
        return (Turn(position, end, isClimax: true) ?? Turn(position, end, isClimax: false)) is var (_, target)
            ? next.Concat(Heard(target, Ahead / 3))
            : next;
    }

    /// <summary>Lists the notes that are heard from a position on, for so many samples.</summary>
    IEnumerable<HeardNote> Heard(int from, int samples)
    {
        // Notes of earlier repeats may still ring.
        var lastEnd = begins.LastOrDefault() + longest;
        for (var time = (from - lastEnd) / repeat - 1; time * repeat < from + samples; time++)
        {
            var position = from - time * repeat;
            var index = Array.BinarySearch(begins, position - longest);
            for (index = index < 0 ? ~index : index; index < begins.Length; index++)
            {
                if (begins[index] >= position + samples)
                    break;
                var note = notes![index];
                var (strength, late, dullness) = note.Musician?.Play((time + Length) % Repeats) ?? (1, 0, 0);
                var begin = begins[index] - position + (int)(late * Synthesizer.Rate);
                if (strength > 0 && begin + note.Tone.Length > 0)
                    yield return new HeardNote(note, begin, strength, dullness);
            }
        }
    }

    /// <summary>Adds the samples from a given position of the tune to the output, which holds left and right in
    /// turn.</summary>
    public void Mix(int from, Span<float> output)
    {
        foreach (var (note, begin, strength, dullness) in Heard(from, output.Length / 2))
        {
            if (note.Tone.Samples is not { } samples)
                continue;
            var left = note.Left * note.Tone.Scale * strength;
            var right = note.Right * note.Tone.Scale * strength;
            var end = Math.Min(note.Tone.Length, output.Length / 2 - begin);
            for (var i = Math.Max(0, -begin); i < end; i++)
            {
                var sample = samples[i] - (samples[i] - (i < Touch ? 0 : samples[i - Touch])) * dullness;
                output[(begin + i) * 2] += sample * left;
                output[(begin + i) * 2 + 1] += sample * right;
            }
        }
    }
}
