using System.Buffers;
using System.Globalization;
using System.Numerics;

namespace Engine.Audio;

/// <summary>Computes the samples of sounds from their recipes. A recipe always gives the same samples.</summary>
public static class Synthesizer
{
    public const int Rate = 44100;

    /// <summary>What is left, after each sample, of the noise with which blown and bowed tones begin. It is over after
    /// some 0.08 s.</summary>
    const float Settling = 0.999f;

    /// <summary>Seconds in which those tones end.</summary>
    const float Release = 0.05f;

    /// <summary>How much longer than their <see cref="ToneRecipe.Length"/> strings and bars ring in music.</summary>
    const float Ring = 1.8f;

    /// <summary>Noise that is shorter is the click of a stick, and always the same.</summary>
    const float Click = 0.03f;

    /// <summary>The number of samples that a body remembers. It limits how low it can sound.</summary>
    const int Past = 128;

    /// <summary>Number of samples in a wave of the lowest string, a power of two.</summary>
    const int LongestWave = 2048;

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

    /// <summary>Adds the samples of a tone.</summary>
    /// <param name="start">Index of the first sample.</param>
    static void Add(ToneRecipe tone, float volume, Span<float> samples, bool loop, int start)
    {
        var length = tone.Length * Rate;
        var count = (int)(length * tone.Ring);
        var phase = 0f;
        var bendPhase = 0f;
        var first = 0f;
        var second = 0f;
        var g = 0f;
        var share = 0f;
        var speaks = tone.Wave == Wave.Voice;
        var breathes = speaks || tone.Swell > 0;
        // No two players tremble in the same way, and no two strokes of a drum are the same.
        var noise =
            0x9E3779B9u
            ^ (
                breathes ? BitConverter.SingleToUInt32Bits(tone.Pitch[0])
                : tone is { Wave: Wave.Noise, Length: > Click }
                    ? (uint)(tone.At * Rate + tone.Filter.FirstOrDefault() * 31)
                : 0
            );
        var onset =
            !breathes ? 0
            : tone.From > 0 ? 0.2f
            : 1;
        var breath = 0f;
        // Flutes and those who whistle let most of it through.
        var air = tone.Wave == Wave.Sine ? 0.16f : 0.11f;
        var unrest = 0f;
        var drift = 0f;
        var vibrato = 0f;
        var envelope = 0f;
        var left = 1f;
        var leftSoon = 1f;
        var release = breathes ? Math.Min((speaks ? 2 : 1) * Release * Rate, count * 0.4f) : 90;
        var slide = Math.Min(Release, tone.Length * 0.2f);
        var attack = Math.Max(1e-4f, tone.From > 0 ? Release * 0.6f : tone.Attack);
        var vowels = Enumerable
            .Range(0, tone.Formants.FirstOrDefault([]).Length)
            .Select(n => Array.ConvertAll(tone.Formants, vowel => vowel[n]))
            .ToArray();
        var formants = Array.ConvertAll(vowels, vowel => new Formant(vowel[0]));
        var isMouth = tone.Swell == 0 && tone.Wave != Wave.Plucked;
        var throat = 0f;
        Span<float> past = stackalloc float[Past];
        var bodyDelay = tone.Body.Length == 0 ? 0 : Math.Min(Past - 1, (int)(Rate / 2 / tone.Body[0]));
        Span<float> body = stackalloc float[tone.Wave == Wave.Plucked ? LongestWave : 0];
        Span<Complex> overtones = stackalloc Complex[tone.Wave == Wave.Struck ? tone.Overtones.Length : 0];
        Span<Complex> turns = stackalloc Complex[overtones.Length];
        for (var n = 0; n < overtones.Length; n++)
            overtones[n] = n == 0 ? 1 : tone.Force;
        var gain = volume * tone.Volume;
        var damp = 2 - 1.9f * Math.Clamp(tone.Resonance, 0, 1);
        for (var i = 0; i < count; i++)
        {
            var time = (float)i / Rate;
            var t = Math.Min(1, i / length);
            var swollen = tone.Swell == 0 ? 1 : Math.Clamp((time - 0.15f) / 0.5f, 0, 1);
            var swell = 1 + tone.Swell * swollen;
            drift += tone.VibratoRate * unrest * 8 / Rate;
            if (i % 16 == 0 && tone.VibratoDepth > 0)
                vibrato = swollen * tone.VibratoDepth * MathF.Sin((time * tone.VibratoRate + drift) * MathF.Tau);

            // Lips and bows need a moment to find the pitch and all its overtones, and never hold them quite still.
            noise = noise * 1664525 + 1013904223;
            var hiss = (int)noise / 2147483648f;
            onset *= Settling;
            if (breathes)
                unrest += (hiss - unrest) * 0.0015f;
            var pitch = Between(tone.Pitch, t) * (1 + vibrato + unrest * (speaks ? 0.5f : 0.12f) - onset * 0.015f);
            if (tone.From > 0 && time < slide)
                pitch *= 1 + (tone.From - 1) * MathF.Pow(1 - time / slide, 2);
            var bend = 0f;
            if (tone.Bend.Length > 0)
            {
                bendPhase += pitch * Between(tone.Bend, t) / Rate;
                bend =
                    MathF.Sin(bendPhase * MathF.Tau)
                    * tone.BendDepth[0]
                    * tone.Force
                    * (1 - t * (1 - tone.BendDepth[^1] / Math.Max(0.001f, tone.BendDepth[0])));
            }
            var step = pitch / Rate;
            phase += step;
            phase -= MathF.Floor(phase);
            var wavePosition = phase + bend * 0.16f;
            wavePosition -= MathF.Floor(wavePosition);
            // Overtones turn by the same angle for 16 samples, since computing it is slow.
            if (i % 16 == 0)
                for (var n = 0; n < turns.Length; n++)
                    turns[n] = Complex.FromPolarCoordinates(
                        Math.Exp(-2.5 * (tone.Overtones[n] - 1) / length),
                        step * tone.Overtones[n] * Math.Tau
                    );
            var sample = tone.Wave switch
            {
                Wave.Sine => MathF.Sin(wavePosition * MathF.Tau),
                Wave.Triangle => 1 - 4 * MathF.Abs(wavePosition - 0.5f),
                Wave.Square => (wavePosition < 0.5f ? 1 : -1)
                    + Smooth(wavePosition, step)
                    - Smooth((wavePosition + 0.5f) % 1, step),
                Wave.Saw or Wave.Voice => 2 * wavePosition - 1 - Smooth(wavePosition, step),
                Wave.Plucked => Pluck(body, i, pitch, hiss, tone.Force),
                Wave.Struck => Strike(overtones, turns),
                _ => hiss,
            };
            if (tone.Filter.Length > 0)
            {
                // A state-variable filter, whose frequency can change without clicks. The tangent is slow, so it is
                // computed only every 16 samples.
                if (i % 16 == 0)
                {
                    // Who blows harder adds overtones, one after the other, and loses them again in that order.
                    var open = tone.Swell == 0 ? 1 : (0.15f + 0.75f * envelope * envelope) * (1 - onset * 0.7f);
                    g = MathF.Tan(MathF.PI * Math.Min(Between(tone.Filter, t) * open, Rate * 0.45f) / Rate);
                    share = 1 / (1 + g * (g + damp));
                }
                var rest = sample - second;
                var band = (first + g * rest) * share;
                var low = second + g * band;
                first = 2 * band - first;
                second = 2 * low - second;
                sample = tone.Keeps switch
                {
                    FilterKind.Low => low,
                    FilterKind.Band => band * damp,
                    _ => sample - damp * band - low,
                };
            }
            // Breath, or the hair of a bow, is heard most before the tone itself.
            if (breathes)
                breath += (hiss - breath) * 0.35f;
            if (speaks)
            {
                var voiced = Math.Min(1, time / attack);
                throat += (sample - throat) * 0.12f;
                sample = float.Lerp(breath * 0.35f, throat + breath * air, voiced * voiced);
            }
            else if (breathes)
                sample += breath * (onset * 0.9f + air);
            if (bodyDelay > 0)
            {
                // What comes back from the other wall, half a wave later, strengthens this pitch and weakens low ones.
                past[i % Past] = sample;
                sample -= past[(i + Past - bodyDelay) % Past] * tone.Body[1];
            }
            if (formants.Length > 0)
            {
                // Who cries high opens the mouth until it resounds with the tone.
                for (var n = 0; i % 16 == 0 && isMouth && n < formants.Length; n++)
                    formants[n].Tune(Math.Max(Between(vowels[n], t), n == 0 ? pitch : 0));
                var source = sample;
                // All that leaves a mouth has passed it, and each resonance swings against the one below.
                sample *= isMouth ? 0 : 0.6f;
                foreach (ref var formant in formants.AsSpan())
                    sample = formant.Next(source) * 2 + (isMouth ? -sample : sample);
            }
            if (tone.Drive > 0)
                sample = MathF.Tanh(sample * (1 + tone.Drive * 8)) * (1 - tone.Drive * 0.4f);
            // Powers are slow too, so what is left of the tone is computed for every 16th sample.
            if (i % 16 == 0)
                (left, leftSoon) = (leftSoon, MathF.Pow(Math.Max(0, 1 - (i + 16f) / count), tone.Fall * tone.Ring));
            envelope =
                swell
                * Math.Min(1, time / (speaks ? 0.006f : attack))
                * float.Lerp(left, leftSoon, i % 16 / 16f)
                * Math.Min(1, (count - i) / release);
            var index = start + i;
            if (index >= samples.Length)
            {
                if (!loop)
                    break;
                // A tone that is longer than the loop continues at its start.
                index %= samples.Length;
            }
            samples[index] += sample * envelope * gain;
        }
    }

    /// <summary>A resonance, which lets through what is close to its pitch.</summary>
    struct Formant
    {
        /// <summary>The pitch, divided by the width of what it lets through.</summary>
        const float Sharpness = 6;

        float width,
            turn,
            source,
            sourceBefore,
            last,
            before;

        public Formant(float pitch) => Tune(pitch);

        public void Tune(float pitch)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * pitch / Rate);
            width = sin / (2 * Sharpness);
            turn = 2 * cos / (1 + width);
            width /= 1 + width;
        }

        public float Next(float sample)
        {
            var next = width * (sample - sourceBefore) + turn * last - (1 - 2 * width) * before;
            (sourceBefore, source) = (source, sample);
            (before, last) = (last, next);
            return next;
        }
    }

    /// <summary>The next sample of a string: what it was one wave ago, a little softer. The first wave is the pluck.</summary>
    static float Pluck(Span<float> memory, int i, float pitch, float hiss, float force)
    {
        // All strings lose their overtones equally fast, though low ones swing less often. Those that are plucked hard
        // keep them longer.
        var loss = 150 / (pitch * force * force);
        var share = (MathF.Sqrt(1 + 4 * loss) - 1) / (2 * loss);
        var wave = Math.Clamp(Rate / pitch - (1 - share) / share, 1, LongestWave - 2);
        var before = i - (int)wave;
        var past =
            i < wave
                ? 1 - 2 * i / wave + hiss * 0.3f * force
                : float.Lerp(
                    memory[before & (LongestWave - 1)],
                    memory[(before - 1) & (LongestWave - 1)],
                    wave - (int)wave
                );
        return memory[i & (LongestWave - 1)] = float.Lerp(memory[(i - 1) & (LongestWave - 1)], past, share);
    }

    /// <summary>The next sample of a struck body.</summary>
    /// <param name="overtones">Where each is in its wave, and how much of it is left.</param>
    /// <param name="turns">How each changes with a sample.</param>
    static float Strike(Span<Complex> overtones, Span<Complex> turns)
    {
        var sum = 0.0;
        for (var i = 0; i < overtones.Length; i++)
        {
            overtones[i] *= turns[i];
            sum += overtones[i].Imaginary / (1 + i);
        }
        return (float)sum;
    }

    /// <summary>The value at a time from 0 to 1, on the way through all values. Positive ones change by factors, as
    /// frequencies are heard.</summary>
    static float Between(float[] values, float t)
    {
        if (values.Length == 1)
            return values[0];
        var next = Math.Clamp((int)(t * (values.Length - 1)) + 1, 1, values.Length - 1);
        var (from, to) = (values[next - 1], values[next]);
        t = t * (values.Length - 1) - (next - 1);
        return from <= 0 || to <= 0 ? from + (to - from) * t : from * MathF.Pow(to / from, t);
    }

    /// <summary>Smooths the jump of a square or saw wave, since high notes would hiss otherwise.</summary>
    static float Smooth(float position, float step)
    {
        if (position < step)
        {
            var a = position / step;
            return a + a - a * a - 1;
        }
        if (position > 1 - step)
        {
            var b = (position - 1) / step;
            return b * b + b + b + 1;
        }
        return 0;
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
