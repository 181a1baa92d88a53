using System.Globalization;

namespace Engine.Audio;

/// <summary>Makes samples out of recipes. The same recipe always gives the same samples.</summary>
public static class Synthesizer
{
    public const int Rate = 44100;

    /// <summary>A tone of a sound at its time.</summary>
    /// <param name="Pan">From −1, all left, to 1.</param>
    /// <param name="Sound">Tones with the same one differ in their time alone.</param>
    internal readonly record struct WrittenTone(
        ToneRecipe Tone,
        float Volume,
        float Pan,
        (ToneRecipe Recipe, string Note) Sound
    );

    public static float[] Make(SoundRecipe recipe, Timbre? timbre = null)
    {
        var tones = Write(recipe, out var length).ConvertAll(one => (one.Tone, one.Volume));
        if (timbre != null)
        {
            tones =
            [
                .. tones.Select(one => (timbre.Color(one.Tone), one.Volume)),
                .. timbre.Tones.Select(tone => (tone, 1f)),
            ];
            length = timbre.Tones.Select(tone => tone.At + tone.Length).Append(length / timbre.Speed).Max();
        }
        var echoes =
            recipe.Echo.Length == 2
                ? (int)MathF.Ceiling(MathF.Log(0.02f) / MathF.Log(Math.Clamp(recipe.Echo[1], 0.01f, 0.9f)))
                : 0;
        var samples = new float[
            (int)((recipe.Loop ? length : length + echoes * recipe.Echo.ElementAtOrDefault(0)) * Rate) + 1
        ];
        foreach (var (tone, volume) in tones)
            Add(tone, volume, samples, recipe.Loop);
        if (echoes > 0)
            Repeat(samples, (int)(recipe.Echo[0] * Rate), recipe.Echo[1], recipe.Loop);
        var peak = samples.Max(MathF.Abs);
        if (peak > 1)
            foreach (ref var sample in samples.AsSpan())
                sample /= peak;
        return samples;
    }

    /// <summary>A tone alone, from its start.</summary>
    internal static float[] Make(ToneRecipe tone)
    {
        var samples = new float[(int)(tone.Length * Rate) + 1];
        var first = tone.Copy();
        first.At = 0;
        Add(first, 1, samples, loop: false);
        return samples;
    }

    /// <summary>Sixteen bits a sample, of which the loudest is full, and what to multiply them with.</summary>
    internal static (short[] samples, float scale) Pack(float[] samples)
    {
        var scale = Math.Max(1e-6f, samples.Max(MathF.Abs)) / short.MaxValue;
        return (Array.ConvertAll(samples, sample => (short)MathF.Round(sample / scale)), scale);
    }

    /// <summary>All tones of a sound, with the notes of its tune.</summary>
    /// <param name="length">Seconds until all is over, or until a tune starts over.</param>
    internal static List<WrittenTone> Write(SoundRecipe recipe, out float length)
    {
        var tones = recipe.Tones.ConvertAll(tone => new WrittenTone(tone, 1, 0, (tone, "")));
        length = tones.Count == 0 ? 0 : recipe.Tones.Max(tone => tone.At + tone.Length);
        if (recipe.Tune is not { } tune)
            return tones;
        var step = 60 / tune.Tempo / tune.StepsPerBeat;
        var before = 0;
        foreach (var section in tune.Sections)
        {
            var lines = tune.Parts.ConvertAll(part => part.LineOf(section));
            var steps = lines.Max(line => line.Length);
            for (var p = 0; p < lines.Count; p++)
            for (var i = 0; i < steps && lines[p].Length > 0; i++)
                Play(tune.Parts[p], lines[p][i % lines[p].Length], before + i);
            before += steps;
        }
        length = Math.Max(length, before * step);
        return tones;

        void Play(TuneRecipe.Part part, string word, int place)
        {
            if (word == ".")
                return;
            var (name, held) = word.Split(':') is [var first, var count]
                ? (first, int.Parse(count, CultureInfo.InvariantCulture))
                : (word, 1);
            foreach (var tone in part.Tones)
            {
                var played = tone.Copy();
                played.At = tone.At + (place + (place % 2 == 1 ? tune.Swing : 0)) * step;
                if (held > 1)
                    played.Length = held * step * 1.1f;
                if (name != "x")
                    played.Pitch = [.. tone.Pitch.Select(pitch => pitch / tone.Pitch[0] * Frequency(name))];
                tones.Add(new WrittenTone(played, part.Volume, part.Pan, (tone, word)));
            }
        }
    }

    /// <summary>Hertz of a note such as "a4" (440), "c#5" or "eb3".</summary>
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

    static void Add(ToneRecipe tone, float volume, float[] samples, bool loop)
    {
        var start = (int)(tone.At * Rate);
        var count = (int)(tone.Length * Rate);
        var phase = 0f;
        var bendPhase = 0f;
        var first = 0f;
        var second = 0f;
        var g = 0f;
        var noise = 0x9E3779B9u;
        var gain = volume * tone.Volume;
        var damp = 2 - 1.9f * Math.Clamp(tone.Resonance, 0, 1);
        for (var i = 0; i < count; i++)
        {
            var (time, t) = ((float)i / Rate, (float)i / count);
            var pitch =
                Between(tone.Pitch, t) * (1 + tone.VibratoDepth * MathF.Sin(time * tone.VibratoRate * MathF.Tau));
            var bend = 0f;
            if (tone.Bend.Length > 0)
            {
                bendPhase += pitch * Between(tone.Bend, t) / Rate;
                bend =
                    MathF.Sin(bendPhase * MathF.Tau)
                    * tone.BendDepth[0]
                    * (1 - t * (1 - tone.BendDepth[^1] / Math.Max(0.001f, tone.BendDepth[0])));
            }
            var step = pitch / Rate;
            phase += step;
            phase -= MathF.Floor(phase);
            noise = noise * 1664525 + 1013904223;
            var at = phase + bend * 0.16f;
            at -= MathF.Floor(at);
            var sample = tone.Wave switch
            {
                Wave.Sine => MathF.Sin(at * MathF.Tau),
                Wave.Triangle => 1 - 4 * MathF.Abs(at - 0.5f),
                Wave.Square => (at < 0.5f ? 1 : -1) + Smooth(at, step) - Smooth((at + 0.5f) % 1, step),
                Wave.Saw => 2 * at - 1 - Smooth(at, step),
                _ => (int)noise / 2147483648f,
            };
            if (tone.Filter.Length > 0)
            {
                // A state-variable filter, which may sweep anywhere without clicks; its tangent is renewed now and then.
                if (i % 16 == 0)
                    g = MathF.Tan(MathF.PI * Math.Min(Between(tone.Filter, t), Rate * 0.45f) / Rate);
                var rest = sample - second;
                var band = (first + g * rest) / (1 + g * (g + damp));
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
            if (tone.Drive > 0)
                sample = MathF.Tanh(sample * (1 + tone.Drive * 8)) * (1 - tone.Drive * 0.4f);
            var envelope =
                Math.Min(1, time / Math.Max(1e-4f, tone.Attack))
                * MathF.Pow(1 - t, tone.Fall)
                * Math.Min(1, (count - i) / 90f);
            var place = start + i;
            if (place >= samples.Length)
            {
                if (!loop)
                    break;
                // What hangs over the end of a loop sounds on at its start.
                place %= samples.Length;
            }
            samples[place] += sample * envelope * gain;
        }
    }

    static float Between(float[] pair, float t) =>
        pair.Length == 1 || pair[0] <= 0 || pair[^1] <= 0
            ? pair[0] + (pair[^1] - pair[0]) * t
            : pair[0] * MathF.Pow(pair[^1] / pair[0], t);

    /// <summary>Rounds the jump of a wave so that high notes don't hiss.</summary>
    static float Smooth(float at, float step)
    {
        if (at < step)
            return at / step is var a ? a + a - a * a - 1 : 0;
        if (at > 1 - step)
            return (at - 1) / step is var b ? b * b + b + b + 1 : 0;
        return 0;
    }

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
