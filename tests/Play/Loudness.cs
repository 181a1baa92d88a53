namespace Pexa.Tests;

/// <summary>Measures how loud people find a sound, in LUFS: what ears hear well counts more, and pauses don't
/// count. The measure is ITU-R BS.1770.</summary>
static class Loudness
{
    const double Silence = -70;

    /// <summary>Returns the loudness of stereo samples, which hold left and right in turn.</summary>
    public static double Of(ReadOnlySpan<float> samples, int rate)
    {
        var blocks = PowerOfBlocks(samples, rate);
        var heard = blocks.Where(power => InDecibels(power) > Silence).ToList();
        if (heard.Count == 0)
            return Silence;
        var pause = InDecibels(heard.Average()) - 10;
        return InDecibels(heard.Where(power => InDecibels(power) > pause).Average());
    }

    /// <summary>The power of blocks of 0.4 seconds, of which one begins every tenth of a second.</summary>
    static List<double> PowerOfBlocks(ReadOnlySpan<float> samples, int rate)
    {
        var step = rate / 10;
        var tenths = new double[samples.Length / 2 / step];
        for (var side = 0; side < 2; side++)
        {
            var head = Filter.Treble(rate);
            var bass = Filter.NoBass(rate);
            for (var i = 0; i < tenths.Length * step; i++)
            {
                var heard = bass.Next(head.Next(samples[i * 2 + side]));
                tenths[i / step] += heard * heard / step;
            }
        }
        return [.. Enumerable.Range(0, Math.Max(0, tenths.Length - 3)).Select(i => tenths[i..(i + 4)].Average())];
    }

    static double InDecibels(double power) => -0.691 + 10 * Math.Log10(power + 1e-12);

    /// <summary>A filter of the second order, with the coefficients that the measure gives for any rate.</summary>
    sealed class Filter(double a0, double a1, double a2, double b0, double b1, double b2)
    {
        double _first,
            _second;

        /// <summary>The head makes treble louder.</summary>
        public static Filter Treble(int rate)
        {
            var k = Math.Tan(Math.PI * 1681.974450955533 / rate);
            var damping = k / 0.7071752369554196;
            var high = Math.Pow(10, 3.999843853973347 / 20);
            var middle = Math.Pow(high, 0.4996667741545416) * damping;
            return new Filter(
                1 + damping + k * k,
                2 * (k * k - 1),
                1 - damping + k * k,
                high + middle + k * k,
                2 * (k * k - high),
                high - middle + k * k
            );
        }

        /// <summary>Ears hear little of the lowest bass.</summary>
        public static Filter NoBass(int rate)
        {
            var k = Math.Tan(Math.PI * 38.13547087602444 / rate);
            var damping = k / 0.5003270373238773;
            var a0 = 1 + damping + k * k;
            return new Filter(a0, 2 * (k * k - 1), 1 - damping + k * k, a0, -2 * a0, a0);
        }

        public double Next(double sample)
        {
            var result = (b0 * sample + _first) / a0;
            _first = b1 * sample - a1 * result + _second;
            _second = b2 * sample - a2 * result;
            return result;
        }
    }
}
