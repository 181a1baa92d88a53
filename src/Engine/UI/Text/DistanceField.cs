namespace Engine.UI;

/// <summary>Turns a smooth picture of a shape into distances to its outline: 128 on it, more inside.</summary>
static class DistanceField
{
    const float Far = 1e12f;

    /// <summary>The picture is this much finer than the result, so that far from the outline distances stay even.</summary>
    public const int Finer = 2;

    public static byte[] From(ReadOnlySpan<byte> cover, int stride, int width, int height, int spread)
    {
        var outer = new float[width * height];
        var inner = new float[width * height];
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
        {
            // A pixel that is partly covered tells where within it the outline runs.
            var part = cover[y * stride + x] / 255f;
            var i = y * width + x;
            outer[i] =
                part >= 1 ? 0
                : part <= 0 ? Far
                : MathF.Pow(MathF.Max(0, 0.5f - part), 2);
            inner[i] =
                part >= 1 ? Far
                : part <= 0 ? 0
                : MathF.Pow(MathF.Max(0, part - 0.5f), 2);
        }
        Spread(outer, width, height);
        Spread(inner, width, height);
        var (across, down) = (width / Finer, height / Finer);
        var result = new byte[across * down];
        for (var i = 0; i < result.Length; i++)
        {
            var sum = 0f;
            for (var part = 0; part < Finer * Finer; part++)
            {
                var at = (i / across * Finer + part / Finer) * width + i % across * Finer + part % Finer;
                sum += MathF.Sqrt(outer[at]) - MathF.Sqrt(inner[at]);
            }
            result[i] = (byte)Math.Clamp(128 - sum / (spread * Finer * Finer * Finer) * 127.5f, 0, 255);
        }
        return result;
    }

    /// <summary>Squares of the distances to the nearest points, first along columns, then along rows.</summary>
    static void Spread(float[] grid, int width, int height)
    {
        var longest = Math.Max(width, height);
        var values = new float[longest];
        var places = new int[longest];
        var borders = new float[longest + 1];
        for (var x = 0; x < width; x++)
            Line(grid, x, width, height, values, places, borders);
        for (var y = 0; y < height; y++)
            Line(grid, y * width, 1, width, values, places, borders);
    }

    /// <summary>The lower hull of one parabola a point.</summary>
    static void Line(float[] grid, int start, int step, int length, float[] values, int[] places, float[] borders)
    {
        for (var i = 0; i < length; i++)
            values[i] = grid[start + i * step];
        var hull = 0;
        places[0] = 0;
        borders[0] = float.NegativeInfinity;
        borders[1] = float.PositiveInfinity;
        for (var i = 1; i < length; i++)
        {
            float cut;
            do
            {
                var other = places[hull];
                cut = (values[i] - values[other] + (float)i * i - (float)other * other) / (i - other) / 2;
            } while (cut <= borders[hull] && hull-- > 0);
            hull++;
            places[hull] = i;
            borders[hull] = cut;
            borders[hull + 1] = float.PositiveInfinity;
        }
        hull = 0;
        for (var i = 0; i < length; i++)
        {
            while (borders[hull + 1] < i)
                hull++;
            var away = i - places[hull];
            grid[start + i * step] = values[places[hull]] + away * away;
        }
    }
}
