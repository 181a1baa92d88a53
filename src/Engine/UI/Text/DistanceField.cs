namespace Engine.UI;

/// <summary>Turns a smooth picture of a shape into distances to its outline: 128 is on the outline, more is
/// inside.</summary>
static class DistanceField
{
    const float Far = 1e12f;

    /// <summary>How many pixels of the picture make a pixel of the result, across and down. It keeps distances even far
    /// from the outline.</summary>
    public const int Finer = 2;

    public static byte[] From(ReadOnlySpan<byte> cover, int stride, int width, int height, int spread)
    {
        var outer = new float[width * height];
        var inner = new float[width * height];
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
        {
            // How much of a pixel is covered tells where within it the outline runs.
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
        var across = width / Finer;
        var down = height / Finer;
        var result = new byte[across * down];
        for (var i = 0; i < result.Length; i++)
        {
            var sum = 0f;
            for (var part = 0; part < Finer * Finer; part++)
            {
                var index = (i / across * Finer + part / Finer) * width + i % across * Finer + part % Finer;
                sum += MathF.Sqrt(outer[index]) - MathF.Sqrt(inner[index]);
            }
            result[i] = (byte)Math.Clamp(128 - sum / (spread * Finer * Finer * Finer) * 127.5f, 0, 255);
        }
        return result;
    }

    /// <summary>Turns the grid into squared distances to the nearest outline, first along columns, then along
    /// rows.</summary>
    static void Spread(float[] grid, int width, int height)
    {
        var longest = Math.Max(width, height);
        var values = new float[longest];
        var centers = new int[longest];
        var ends = new float[longest + 1];
        for (var x = 0; x < width; x++)
            Line(grid, x, width, height, values, centers, ends);
        for (var y = 0; y < height; y++)
            Line(grid, y * width, 1, width, values, centers, ends);
    }

    /// <summary>Handles one row or column. Each of its cells stands for a parabola; the result is the lowest parabola
    /// at each cell. <paramref name="centers"/> lists the lowest ones, and <paramref name="ends"/> where each begins
    /// and ends.</summary>
    static void Line(float[] grid, int start, int step, int length, float[] values, int[] centers, float[] ends)
    {
        for (var i = 0; i < length; i++)
            values[i] = grid[start + i * step];
        var hull = 0;
        centers[0] = 0;
        ends[0] = float.NegativeInfinity;
        ends[1] = float.PositiveInfinity;
        for (var i = 1; i < length; i++)
        {
            float crossing;
            do
            {
                var center = centers[hull];
                crossing = (values[i] - values[center] + (float)i * i - (float)center * center) / (i - center) / 2;
            } while (crossing <= ends[hull] && hull-- > 0);
            hull++;
            centers[hull] = i;
            ends[hull] = crossing;
            ends[hull + 1] = float.PositiveInfinity;
        }
        hull = 0;
        for (var i = 0; i < length; i++)
        {
            while (ends[hull + 1] < i)
                hull++;
            var distance = i - centers[hull];
            grid[start + i * step] = values[centers[hull]] + distance * distance;
        }
    }
}
