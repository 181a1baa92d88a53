/*
 * Calculates standard deviations, medians, quartiles and percentiles of number sequences, and
 * rounds up to decimal places. The overloads for the number types share Deviation, Middle and
 * Inclusive. The last two sort an array, which their callers fill with a copy so that the source
 * keeps its order. Empty input gives 0, except in the float StandardDeviation that calculates the
 * average itself.
 */
using System.Numerics;

namespace Kestro.Maths;

/// <summary>Statistics of samples.</summary>
public static class MathExtensions
{
    /// <summary>Returns the standard deviation. The samples must not be empty.</summary>
    public static float StandardDeviation(this IEnumerable<float> values) => values.StandardDeviation(values.Average());

    public static float StandardDeviation(this IEnumerable<float> values, float average) =>
        (float)Deviation(values.Select(value => (double)(value - average)));

    public static double StandardDeviation(this IEnumerable<double> values, double average) =>
        Deviation(values.Select(value => value - average));

    public static double StandardDeviation(this IEnumerable<long> values)
    {
        // Average throws on an empty sequence. The 0 used instead has no effect, because Deviation
        // then gets no differences.
        var average = values.Any() ? values.Average() : 0;
        return Deviation(values.Select(value => value - average));
    }

    static double Deviation(IEnumerable<double> differences)
    {
        var (sum, count) = (0.0, 0);
        foreach (var difference in differences)
        {
            sum += difference * difference;
            count++;
        }
        // Dividing by one less than the count gives the deviation of a sample: 2, 4 and 6 have
        // squared differences of 4, 0 and 4, so the result is the root of 8 / 2, which is 2.
        return count < 2 ? 0 : Math.Sqrt(sum / (count - 1));
    }

    public static double Median(this IEnumerable<long> values) => Middle([.. values.Select(value => (double)value)]);

    public static float Median(this IEnumerable<float> values) => Middle([.. values]);

    static T Middle<T>(T[] values)
        where T : INumber<T>
    {
        if (values.Length == 0)
            return T.Zero;
        Array.Sort(values);
        var half = values.Length / 2;
        return values.Length % 2 == 1 ? values[half] : (values[half] + values[half - 1]) / (T.One + T.One);
    }

    /// <summary>Returns a quartile. The first and third quartile are the medians of the values strictly below and above
    /// the median.</summary>
    public static double Quartile(this IEnumerable<long> values, uint quartileNumber)
    {
        if (quartileNumber is < 1 or > 3)
            throw new ArgumentException("quartileNumber must be in range 1 - 3");
        var median = values.Median();
        // The median belongs to neither side: 1, 2, 3, 4, 5 give 1.5, 3 and 4.5. If no value lies
        // below or above it, that side is empty and gives 0.
        return quartileNumber switch
        {
            1 => values.Where(value => value < median).Median(),
            2 => median,
            _ => values.Where(value => value > median).Median(),
        };
    }

    /// <summary>
    /// The percentile is a fraction from 0 to 1. Set isOrdered only for ascending values, because
    /// it skips the sort.
    /// </summary>
    public static double Percentile(
        this IEnumerable<long> sequence,
        double excelPercentile,
        double tolerance,
        bool isOrdered = false
    ) => Inclusive([.. sequence], excelPercentile, tolerance, isOrdered);

    public static double Percentile(
        this IEnumerable<int> sequence,
        double excelPercentile,
        double tolerance,
        bool isOrdered = false
    ) => Inclusive([.. sequence], excelPercentile, tolerance, isOrdered);

    public static float Percentile(
        this IEnumerable<float> sequence,
        float excelPercentile,
        float tolerance,
        bool isOrdered = false
    ) => (float)Inclusive([.. sequence], excelPercentile, tolerance, isOrdered);

    /// <summary>Returns an inclusive percentile like spreadsheets do, interpolated between the two nearest
    /// values.</summary>
    static double Inclusive<T>(T[] values, double percentile, double tolerance, bool isOrdered)
        where T : INumber<T>
    {
        if (values.Length == 0)
            return 0;
        if (!isOrdered)
            Array.Sort(values);
        // Ranks count from 1: for 10, 20, 30, 40 and 0.25 the rank is 1.75, so the result lies
        // 0.75 of the way from 10 to 20, at 17.5.
        var rank = 1 + (values.Length - 1) * percentile;
        var lowerRank = (int)rank;
        // The last rank has no next value to interpolate with, so the last value is returned. The
        // tolerance must be above 0 for a percentile of 1 to get here.
        if (values.Length == 1 || lowerRank <= 0 || Math.Abs(rank - values.Length) < tolerance)
            return double.CreateChecked(values[^1]);
        return double.CreateChecked(values[lowerRank - 1])
            + (rank - lowerRank) * double.CreateChecked(values[lowerRank] - values[lowerRank - 1]);
    }

    public static float RoundUp(float number, int digits)
    {
        var scale = MathF.Pow(10, digits);
        // Ceiling goes towards positive infinity: with one digit, 1.21 gives 1.3 and -1.29 gives
        // -1.2.
        return MathF.Ceiling(number * scale) / scale;
    }
}
