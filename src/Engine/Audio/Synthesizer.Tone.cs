using System.Numerics;

namespace Engine.Audio;

// How a single tone is computed, sample by sample. Each part of an instrument is a struct, and is made only for tones that have it.
public static partial class Synthesizer
{
    /// <summary>What changes slowly is computed for every 16th sample, since powers and angles take long.</summary>
    const int Slow = 16;

    /// <summary>Adds the samples of a tone.</summary>
    /// <param name="start">Index of the first sample.</param>
    static void Add(ToneRecipe tone, float volume, Span<float> samples, bool loop, int start)
    {
        var length = tone.Length * Rate;
        var count = (int)(length * tone.Ring);
        var isBlown = tone.Wave == Wave.Voice || tone.Swell > 0;
        var noise = new Noise(tone, isBlown);
        var player = isBlown || tone.VibratoDepth > 0 ? new Player(tone, isBlown) : default;
        var oscillator = default(Oscillator);
        var plucked =
            tone.Wave == Wave.Plucked ? new PluckedString(stackalloc float[PluckedString.LongestWave]) : default;
        var struck =
            tone.Wave == Wave.Struck
                ? new StruckBody(
                    tone,
                    stackalloc Complex[tone.Overtones.Length],
                    stackalloc Complex[tone.Overtones.Length]
                )
                : default;
        var filter = tone.Filter.Length > 0 ? new Filter(tone) : default;
        var body = tone.Body.Length > 0 ? new Body(tone, stackalloc float[Body.Past]) : default;
        var throat = tone.Formants.Length > 0 ? new Throat(tone) : default;
        var loudness = new Loudness(tone, count, isBlown);
        var gain = volume * tone.Volume;
        for (var i = 0; i < count; i++)
        {
            var time = (float)i / Rate;
            var t = Math.Min(1, i / length);
            var swollen = tone.Swell == 0 ? 1 : Math.Clamp((time - 0.15f) / 0.5f, 0, 1);
            var hiss = noise.Next();
            var pitch = Between(tone.Pitch, t);
            if (isBlown || tone.VibratoDepth > 0)
                pitch = player.Hold(pitch, i, swollen, hiss);
            var sample = tone.Wave switch
            {
                Wave.Noise => hiss,
                Wave.Plucked => plucked.Next(i, pitch, hiss, tone.Force),
                Wave.Struck => struck.Next(i, pitch),
                _ => oscillator.Next(tone, pitch, t),
            };
            if (tone.Filter.Length > 0)
            {
                // Who blows harder adds overtones, one after the other, and loses them again in that order.
                if (i % Slow == 0)
                    filter.Tune(
                        Between(tone.Filter, t)
                            * (
                                tone.Swell == 0
                                    ? 1
                                    : (0.15f + 0.75f * loudness.Last * loudness.Last) * (1 - player.Onset * 0.7f)
                            )
                    );
                sample = filter.Next(sample);
            }
            if (isBlown)
                sample = player.Breathe(sample, time, hiss);
            if (tone.Body.Length > 0)
                sample = body.Next(i, sample);
            if (tone.Formants.Length > 0)
                sample = throat.Next(i, sample, pitch, t);
            if (tone.Drive > 0)
                sample = MathF.Tanh(sample * (1 + tone.Drive * 8)) * (1 - tone.Drive * 0.4f);
            sample *= loudness.Next(i, 1 + tone.Swell * swollen);
            var index = start + i;
            if (index >= samples.Length)
            {
                if (!loop)
                    break;
                // A tone that is longer than the loop continues at its start.
                index %= samples.Length;
            }
            samples[index] += sample * gain;
        }
    }

    /// <summary>The time until a tone has its full volume, in seconds.</summary>
    static float AttackOf(ToneRecipe tone) => Math.Max(1e-4f, tone.From > 0 ? Release * 0.6f : tone.Attack);

    /// <summary>Noise, which always sounds the same for the same tone.</summary>
    struct Noise(ToneRecipe tone, bool isBlown)
    {
        // No two players tremble in the same way, and no two strokes of a drum are the same.
        uint state =
            0x9E3779B9u
            ^ (
                isBlown ? BitConverter.SingleToUInt32Bits(tone.Pitch[0])
                : tone is { Wave: Wave.Noise, Length: > Click }
                    ? (uint)(tone.At * Rate + tone.Filter.FirstOrDefault() * 31)
                : 0
            );

        public float Next()
        {
            state = state * 1664525 + 1013904223;
            return (int)state / 2147483648f;
        }
    }

    /// <summary>Whoever blows, bows or sings a tone, or trembles on it. Lips and bows need a moment to find the pitch and all its
    /// overtones, and never hold them quite still.</summary>
    struct Player(ToneRecipe tone, bool isBlown)
    {
        /// <summary>What is left of the onset after each sample. It is over after some 0.08 s.</summary>
        const float Settling = 0.999f;

        readonly bool speaks = tone.Wave == Wave.Voice;

        // Flutes and those who whistle let most of it through.
        readonly float air = tone.Wave == Wave.Sine ? 0.16f : 0.11f;
        readonly float attack = AttackOf(tone),
            slide = Math.Min(Release, tone.Length * 0.2f);
        float unrest,
            drift,
            vibrato,
            breath,
            throat;

        /// <summary>How much of the tone's first moment is left, from 1 to 0.</summary>
        public float Onset { get; private set; } =
            !isBlown ? 0
            : tone.From > 0 ? 0.2f
            : 1;

        /// <summary>Returns the pitch that the player really gives to a sample.</summary>
        /// <param name="swollen">How far the tone has swollen, from 0 to 1. Players tremble late.</param>
        public float Hold(float pitch, int i, float swollen, float hiss)
        {
            var time = (float)i / Rate;
            drift += tone.VibratoRate * unrest * 8 / Rate;
            if (i % Slow == 0 && tone.VibratoDepth > 0)
                vibrato = swollen * tone.VibratoDepth * MathF.Sin((time * tone.VibratoRate + drift) * MathF.Tau);
            Onset *= Settling;
            if (isBlown)
                unrest += (hiss - unrest) * 0.0015f;
            pitch *= 1 + vibrato + unrest * (speaks ? 0.5f : 0.12f) - Onset * 0.015f;
            return tone.From > 0 && time < slide
                ? pitch * (1 + (tone.From - 1) * MathF.Pow(1 - time / slide, 2))
                : pitch;
        }

        /// <summary>Adds breath, or the hair of a bow, which is heard most before the tone itself.</summary>
        public float Breathe(float sample, float time, float hiss)
        {
            breath += (hiss - breath) * 0.35f;
            if (!speaks)
                return sample + breath * (Onset * 0.9f + air);
            var voiced = Math.Min(1, time / attack);
            throat += (sample - throat) * 0.12f;
            return float.Lerp(breath * 0.35f, throat + breath * air, voiced * voiced);
        }
    }

    /// <summary>A wave that repeats with the pitch.</summary>
    struct Oscillator
    {
        float phase,
            bendPhase;

        public float Next(ToneRecipe tone, float pitch, float t)
        {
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
            var position = phase + bend * 0.16f;
            position -= MathF.Floor(position);
            return tone.Wave switch
            {
                Wave.Sine => MathF.Sin(position * MathF.Tau),
                Wave.Triangle => 1 - 4 * MathF.Abs(position - 0.5f),
                Wave.Square => (position < 0.5f ? 1 : -1)
                    + Smooth(position, step)
                    - Smooth((position + 0.5f) % 1, step),
                _ => 2 * position - 1 - Smooth(position, step),
            };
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
    }

    /// <summary>A string, whose samples are what they were one wave ago, a little softer. The first wave is the pluck.</summary>
    /// <param name="wave">The last samples.</param>
    readonly ref struct PluckedString(Span<float> wave)
    {
        /// <summary>Number of samples in a wave of the lowest string, a power of two.</summary>
        public const int LongestWave = 2048;

        readonly Span<float> wave = wave;

        public float Next(int i, float pitch, float hiss, float force)
        {
            // All strings lose their overtones equally fast, though low ones swing less often. Those that are plucked hard
            // keep them longer.
            var loss = 150 / (pitch * force * force);
            var share = (MathF.Sqrt(1 + 4 * loss) - 1) / (2 * loss);
            var length = Math.Clamp(Rate / pitch - (1 - share) / share, 1, LongestWave - 2);
            var before = i - (int)length;
            var past =
                i < length
                    ? 1 - 2 * i / length + hiss * 0.3f * force
                    : float.Lerp(
                        wave[before & (LongestWave - 1)],
                        wave[(before - 1) & (LongestWave - 1)],
                        length - (int)length
                    );
            return wave[i & (LongestWave - 1)] = float.Lerp(wave[(i - 1) & (LongestWave - 1)], past, share);
        }
    }

    /// <summary>A struck body, such as a bar or a bell.</summary>
    readonly ref struct StruckBody
    {
        readonly ToneRecipe tone;

        /// <summary>Where each overtone is in its wave, and how much of it is left.</summary>
        readonly Span<Complex> overtones;

        /// <summary>How each overtone changes with a sample.</summary>
        readonly Span<Complex> turns;

        public StruckBody(ToneRecipe tone, Span<Complex> overtones, Span<Complex> turns)
        {
            this.tone = tone;
            this.overtones = overtones;
            this.turns = turns;
            for (var n = 0; n < overtones.Length; n++)
                overtones[n] = n == 0 ? 1 : tone.Force;
        }

        public float Next(int i, float pitch)
        {
            if (i % Slow == 0)
                for (var n = 0; n < turns.Length; n++)
                    turns[n] = Complex.FromPolarCoordinates(
                        Math.Exp(-2.5 * (tone.Overtones[n] - 1) / (tone.Length * Rate)),
                        pitch / Rate * tone.Overtones[n] * Math.Tau
                    );
            var sum = 0.0;
            for (var n = 0; n < overtones.Length; n++)
            {
                overtones[n] *= turns[n];
                sum += overtones[n].Imaginary / (1 + n);
            }
            return (float)sum;
        }
    }

    /// <summary>A state-variable filter, whose frequency can change without clicks.</summary>
    struct Filter(ToneRecipe tone)
    {
        readonly FilterKind keeps = tone.Keeps;
        readonly float damp = 2 - 1.9f * Math.Clamp(tone.Resonance, 0, 1);
        float first,
            second,
            g,
            share;

        public void Tune(float pitch)
        {
            g = MathF.Tan(MathF.PI * Math.Min(pitch, Rate * 0.45f) / Rate);
            share = 1 / (1 + g * (g + damp));
        }

        public float Next(float sample)
        {
            var rest = sample - second;
            var band = (first + g * rest) * share;
            var low = second + g * band;
            first = 2 * band - first;
            second = 2 * low - second;
            return keeps switch
            {
                FilterKind.Low => low,
                FilterKind.Band => band * damp,
                _ => sample - damp * band - low,
            };
        }
    }

    /// <summary>The body of an instrument. What comes back from its other wall, half a wave later, strengthens one pitch and
    /// weakens low ones.</summary>
    /// <param name="past">The last samples.</param>
    readonly ref struct Body(ToneRecipe tone, Span<float> past)
    {
        /// <summary>The number of samples that a body remembers. It limits how low it can sound.</summary>
        public const int Past = 128;

        readonly Span<float> past = past;
        readonly int delay = Math.Clamp((int)(Rate / 2 / tone.Body[0]), 1, Past - 1);
        readonly float strength = tone.Body[1];

        public float Next(int i, float sample)
        {
            past[i % Past] = sample;
            return sample - past[(i + Past - delay) % Past] * strength;
        }
    }

    /// <summary>A throat or a wooden body, which resounds at the same pitches whatever is played.</summary>
    readonly struct Throat
    {
        /// <summary>The pitches of each resonance on the way through all vowels.</summary>
        readonly float[][] pitches;
        readonly Formant[] formants;
        readonly bool isMouth;

        public Throat(ToneRecipe tone)
        {
            pitches =
            [
                .. Enumerable
                    .Range(0, tone.Formants[0].Length)
                    .Select(n => Array.ConvertAll(tone.Formants, vowel => vowel[n])),
            ];
            formants = Array.ConvertAll(pitches, pitch => new Formant(pitch[0]));
            isMouth = tone.Swell == 0 && tone.Wave != Wave.Plucked;
        }

        public float Next(int i, float source, float pitch, float t)
        {
            // Who cries high opens the mouth until it resounds with the tone.
            for (var n = 0; i % Slow == 0 && isMouth && n < formants.Length; n++)
                formants[n].Tune(Math.Max(Between(pitches[n], t), n == 0 ? pitch : 0));
            // All that leaves a mouth has passed it, and each resonance swings against the one below.
            var sample = source * (isMouth ? 0 : 0.6f);
            foreach (ref var formant in formants.AsSpan())
                sample = formant.Next(source) * 2 + (isMouth ? -sample : sample);
            return sample;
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

    /// <summary>How a tone begins, swells and dies away.</summary>
    struct Loudness(ToneRecipe tone, int count, bool isBlown)
    {
        readonly float attack = tone.Wave == Wave.Voice ? 0.006f : AttackOf(tone),
            release = isBlown ? Math.Min((tone.Wave == Wave.Voice ? 2 : 1) * Release * Rate, count * 0.4f) : 90;
        float left = 1,
            leftSoon = 1;

        /// <summary>The loudness of the last sample.</summary>
        public float Last { get; private set; }

        public float Next(int i, float swell)
        {
            if (i % Slow == 0)
                (left, leftSoon) = (
                    leftSoon,
                    MathF.Pow(Math.Max(0, 1 - (i + (float)Slow) / count), tone.Fall * tone.Ring)
                );
            return Last =
                swell
                * Math.Min(1, (float)i / Rate / attack)
                * float.Lerp(left, leftSoon, i % Slow / (float)Slow)
                * Math.Min(1, (count - i) / release);
        }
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
}
