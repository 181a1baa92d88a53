using System.Buffers;
using System.Globalization;

namespace Engine.Audio;

/// <summary>Computes the samples of sounds from their recipes. A recipe always gives the same samples.</summary>
public static partial class Synthesizer
{
    public const int Rate = 44100;

    /// <summary>Seconds in which those tones end.</summary>
    const float Release = 0.05f;

    /// <summary>How much longer than their <see cref="ToneRecipe.Length"/> strings and bars ring in music.</summary>
    const float Ring = 1.8f;

    /// <summary>Noise that is shorter is the click of a stick, and always the same.</summary>
    const float Click = 0.03f;

    /// <summary>Where tones are computed before they are rounded. Music does that all the time, and would leave much to clean
    /// up.</summary>
    static readonly ArrayPool<float> Exact = ArrayPool<float>.Create(maxArrayLength: 1 << 20, maxArraysPerBucket: 1);

    /// <summary>A tone of a sound, with its final time and pitch.</summary>
    /// <param name="Pan">From −1 (only left) to 1 (only right).</param>
    /// <param name="Sound">Tones with the same value have the same samples, and differ only in their time.</param>
    internal readonly record struct WrittenTone(
        ToneRecipe Tone,
        float Volume,
        float Pan,
        (ToneRecipe Recipe, string Note) Sound,
        Musician? Musician = null
    );

    public static float[] Make(SoundRecipe recipe, Timbre? timbre = null)
    {
        var tones = Write(recipe, out var length)
            .Where(written => written.Musician?.Turn != 1)
            .Select(written => (written.Tone, written.Volume))
            .ToList();
        if (timbre != null)
        {
            tones =
            [
                .. tones.Select(written => (timbre.Color(written.Tone), written.Volume)),
                .. timbre.Tones.Select(tone => (tone, 1f)),
            ];
            length = timbre.Tones.Select(tone => tone.At + tone.Length).Append(length / timbre.Speed).Max();
        }
        var echoes =
            recipe.Echo.Length == 2
                ? (int)
                    MathF.Ceiling(MathF.Log(0.02f) / MathF.Log(Math.Clamp(recipe.Echo[1], 0.01f, SoundRecipe.MaxEcho)))
                : 0;
        var samples = new float[
            (int)((recipe.Loop ? length : length + echoes * recipe.Echo.ElementAtOrDefault(0)) * Rate) + 1
        ];
        foreach (var (tone, volume) in tones)
            Add(tone, volume, samples, recipe.Loop, (int)(tone.At * Rate));
        if (echoes > 0)
            Repeat(samples, (int)(recipe.Echo[0] * Rate), recipe.Echo[1], recipe.Loop);
        var peak = samples.Max(MathF.Abs);
        if (peak > 1)
            foreach (ref var sample in samples.AsSpan())
                sample /= peak;
        return samples;
    }

    /// <summary>Number of samples of a single tone.</summary>
    internal static int LengthOf(ToneRecipe tone) => (int)(tone.Length * tone.Ring * Rate) + 1;

    /// <summary>Computes the samples of a single tone, scaled so that the loudest has the greatest value. Returns the factor that
    /// restores them.</summary>
    internal static float Make(ToneRecipe tone, Span<short> samples)
    {
        var rented = Exact.Rent(samples.Length);
        var exact = rented.AsSpan(0, samples.Length);
        exact.Clear();
        Add(tone, 1, exact, loop: false, start: 0);
        var peak = 1e-6f;
        foreach (var sample in exact)
            peak = Math.Max(peak, MathF.Abs(sample));
        var scale = peak / short.MaxValue;
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (short)MathF.Round(exact[i] / scale);
        Exact.Return(rented);
        return scale;
    }

    /// <summary>Lists all tones of a sound, including the notes of its tune.</summary>
    /// <param name="length">Seconds until the sound is over, or until the tune repeats.</param>
    internal static List<WrittenTone> Write(SoundRecipe recipe, out float length)
    {
        var tones = recipe
            .Signature.Concat(recipe.Tones)
            .Select(tone => new WrittenTone(tone, 1, 0, (tone, "")))
            .ToList();
        length = tones.Select(written => written.Tone.At + written.Tone.Length).DefaultIfEmpty().Max();
        if (recipe.Tune is not { } tune)
            return tones;
        var step = tune.SecondsPerStep;
        var stepsBefore = 0;
        var climax = Array.LastIndexOf(tune.Sections, tune.Climax);
        foreach (var (index, section) in tune.Sections.Index())
        {
            var heardBefore = tune
                .Sections.Take(index)
                .Count(earlier => earlier.TrimEnd('\'') == section.TrimEnd('\''));
            var steps = tune.StepsOf(section);
            var strength = tune.Strength.GetValueOrDefault(section, 1);
            var theme = tune.Parts.Find(part => part.OtherTones.Count > 0)?.LineOf(section) ?? [];
            foreach (var part in tune.Parts)
            {
                var line = part.LineOf(section);
                var phrasing = recipe.Group == SoundGroup.Music ? Phrasing.Of(line, tune.StepsPerBeat) : [];
                // Chords and drums at the sides leave room for the theme, and now and then for others, but not in the climax.
                var accompanies = MathF.Abs(part.Pan) > 0.25f && line.Any(word => word[0] == 'x' || word.Contains('+'));
                for (var i = 0; i < steps && line.Length > 0; i++)
                    Play(
                        part,
                        line[i % line.Length],
                        stepsBefore + i,
                        accompanies && IsHeard(theme, i) ? strength * tune.BehindTheme : strength,
                        accompanies && (climax < 0 || index < climax),
                        heardBefore,
                        phrasing.GetValueOrDefault(i % line.Length, Phrasing.None)
                    );
            }
            stepsBefore += steps;
        }
        length = Math.Max(length, stepsBefore * step);
        // The last notes of a loop ring on into its start; those of other tunes need time to end.
        if (!recipe.Loop)
            length = tones
                .Select(written => written.Tone.At + written.Tone.Length * written.Tone.Ring)
                .Append(length)
                .Max();
        return tones;

        // A melody is heard until it has paused for two beats.
        bool IsHeard(string[] line, int step) =>
            line.Length > 0
            && Enumerable
                .Range(0, Math.Min(step, tune.StepsPerBeat * 2) + 1)
                .Any(before => line[(step - before) % line.Length] != ".");

        void Play(
            TuneRecipe.Part part,
            string word,
            int stepIndex,
            float strength,
            bool accompanies,
            int heardBefore,
            Phrasing phrasing
        )
        {
            if (word == ".")
                return;
            var share = phrasing.Strength;
            if (word.Split('@') is [var weaker, var tenths])
            {
                word = weaker;
                share *= int.Parse(tenths, CultureInfo.InvariantCulture) / 10f;
            }
            strength *= share;
            var (name, held) = word.Split(':') is [var first, var count]
                ? (first, int.Parse(count, CultureInfo.InvariantCulture))
                : (word, 1);

            // Musicians stress the beat.
            strength *=
                recipe.Group != SoundGroup.Music || stepIndex % tune.StepsPerBeat == 0 ? 1
                : stepIndex % 2 == 0 ? 0.88f
                : 0.76f;

            // They grow into the middle of a verse of two phrases, and let it go at its end.
            if (recipe.Group == SoundGroup.Music)
                strength *=
                    0.9f + 0.16f * MathF.Sin(MathF.PI * (0.15f + 0.85f * (stepIndex / (tune.StepsPerPhrase * 2f) % 1)));
            foreach (var (place, note) in name.Split('+').Index())
            foreach (
                var (index, (other, tone)) in part
                    .Tones.Select(tone => (0, tone))
                    .Concat(part.OtherTones.Select(tone => (1, tone)))
                    .Index()
            )
            {
                var played = tone.Copy();
                played.At = tone.At + place * part.Strum + (stepIndex + (stepIndex % 2 == 1 ? tune.Swing : 0)) * step;
                // Whoever plucks or strikes lets the note ring.
                if (held > 1)
                    played.Length = Math.Max(
                        held * step * 1.1f,
                        tone.Wave is Wave.Plucked or Wave.Struck ? tone.Length : 0
                    );
                var brightness = BrightnessOf(share, tone.Swell > 0);
                played.Force = tone.Swell > 0 ? 1 : brightness;
                played.Filter = [.. tone.Filter.Select(filter => filter * brightness)];
                var vowel = tone.Formants.Length == 0 ? 0 : phrasing.Index % tone.Formants.Length;
                if (tone.Swell > 0)
                {
                    played.Formants = [.. tone.Formants.Skip(vowel).Take(1)];
                    // Lips, bows and throats slide a little into longer notes of the same breath, and leave a gap
                    // before others. Keys can't.
                    if (tone.VibratoDepth > 0)
                    {
                        if (phrasing.Leads || held > 1)
                            played.Length = phrasing.Leads ? held * step + Release : held * step * 0.96f;
                        played.From =
                            held > 1 && phrasing.Rise != 0 ? 1 - phrasing.Rise * 0.08f
                            : (tone.Wave == Wave.Sine || tone.VibratoDepth > 0.02f)
                            && held > 3
                            && phrasing.Index % 2 == 1
                                ? 0.9f
                            : 0;
                    }
                }
                if (note != "x")
                {
                    var higher = Frequency(note) / 440;
                    played.Pitch = [.. tone.Pitch.Select(pitch => pitch * higher)];
                    if (tone.Wave == Wave.Noise)
                        played.Filter = [.. played.Filter.Select(filter => filter * higher)];
                    // Only basses are damped.
                    if (
                        recipe.Group == SoundGroup.Music
                        && tone.Wave is (Wave.Plucked or Wave.Struck)
                        && Frequency(note) >= 130
                    )
                        played.Ring = Math.Max(1, Ring * tone.Length / played.Length);
                }
                // Four strokes of a drum take turns, also if it is only struck on each beat or bar.
                var stroke = tone is { Wave: Wave.Noise, Length: > Click and < 0.5f }
                    ? (stepIndex + stepIndex / 4 + stepIndex / 16 + stepIndex / 64) % 4
                    : 0;
                tones.Add(
                    new WrittenTone(
                        played,
                        part.Volume * strength,
                        Math.Clamp(part.Pan + tone.Pan, -1, 1),
                        (tone, $"{note}:{played.Length}:{brightness}:{vowel}:{played.From}:{stroke}"),
                        recipe.Group != SoundGroup.Music
                            ? null
                            : new Musician(
                                // Those who blow or bow together are several people.
                                tune.Parts.IndexOf(part) + (tone.Swell > 0 ? index * 17 : 0),
                                stepIndex,
                                accompanies ? stepIndex / tune.StepsPerPhrase : null,
                                part.OtherTones.Count > 0 ? (heardBefore + other) % 2 : null,
                                    // Drums push, and the bass lies behind.
                                    note == "x"
                                        ? 0
                                    : Frequency(note) < 130 ? 0.013f
                                    : 0.005f
                            )
                    )
                );
            }
        }
    }

    /// <summary>Whoever plays harder also sounds brighter. A few kinds are enough, since each has samples of its
    /// own.</summary>
    static float BrightnessOf(float strength, bool isBlown) =>
        isBlown
            ? strength switch
            {
                < 0.9f => 0.7f,
                > 1.05f => 1.4f,
                _ => 1,
            }
            : strength switch
            {
                < 0.55f => 0.55f,
                < 0.78f => 0.75f,
                > 1.1f => 1.3f,
                _ => 1,
            };

    /// <summary>The frequency in hertz of a note such as "a4" (440), "c#5" or "eb3".</summary>
    public static float Frequency(string note)
    {
        var key = note.Length < 2 ? -1 : "c d ef g a b".IndexOf(char.ToLowerInvariant(note[0]));
        if (
            key < 0
            || note[0] == ' '
            || !int.TryParse(note.AsSpan(note[1] is '#' or 'b' ? 2 : 1), CultureInfo.InvariantCulture, out var octave)
        )
            throw new FormatException($"'{note}' is no note. Write it like c4, f#3 or eb5.");
        if (note[1] == '#')
            key++;
        if (note[1] == 'b')
            key--;
        return 440 * MathF.Pow(2, (key - 9) / 12f + octave - 4);
    }

    /// <summary>Adds echoes.</summary>
    static void Repeat(float[] samples, int delay, float left, bool loop)
    {
        if (delay <= 0 || delay >= samples.Length)
            return;
        for (var i = delay; i < samples.Length; i++)
            samples[i] += samples[i - delay] * left;
        // The echoes of a loop's end are heard at its start.
        for (var i = 0; loop && i < delay; i++)
            samples[i] += samples[samples.Length - delay + i] * left;
    }
}
