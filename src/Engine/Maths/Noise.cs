namespace Engine.Maths;

/// <summary>Chance that changes smoothly from place to place, and is the same at the same place.</summary>
public static class Noise
{
    /// <summary>From 0 to 1, around one half; about one hill for each whole number.</summary>
    public static float Smooth(float x, float y)
    {
        var (left, low) = (MathF.Floor(x), MathF.Floor(y));
        var (across, up) = (Ease(x - left), Ease(y - low));
        return 0.5f
            + 0.7f
                * float.Lerp(
                    float.Lerp(Slope(0, 0), Slope(1, 0), across),
                    float.Lerp(Slope(0, 1), Slope(1, 1), across),
                    up
                );

        // Each corner of the grid has a slope of its own through one half.
        float Slope(int right, int above)
        {
            var (sin, cos) = Rotations.SinCos(Draw(left.TruncToInt() + right, low.TruncToInt() + above) * MathF.PI);
            return cos * (x - left - right) + sin * (y - low - above);
        }

        static float Ease(float share) => share * share * (3 - 2 * share);
    }

    /// <summary>From −1 to 1; neighbours have nothing in common.</summary>
    public static float Draw(int x, int y)
    {
        var hash = (uint)x * 0x9E3779B9 ^ (uint)y * 0x85EBCA6B;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6D;
        hash = (hash ^ hash >> 12) * 0x297A2D39;
        return (hash ^ hash >> 15) / (float)uint.MaxValue * 2 - 1;
    }
}
