namespace Engine.Maths;

/// <summary>Random values that change smoothly with the position, and are always the same at a given
/// position.</summary>
public static class Noise
{
    /// <summary>Smooth noise from 0 to 1, on average 0.5. It rises and falls about once per whole number.</summary>
    public static float Smooth(float x, float y)
    {
        var left = MathF.Floor(x);
        var low = MathF.Floor(y);
        var across = Ease(x - left);
        var up = Ease(y - low);
        return 0.5f
            + 0.7f
                * float.Lerp(
                    float.Lerp(Slope(0, 0), Slope(1, 0), across),
                    float.Lerp(Slope(0, 1), Slope(1, 1), across),
                    up
                );

        // Each grid point has the value 0.5, and a slope in a random direction.
        float Slope(int right, int above)
        {
            var (sin, cos) = Rotations.SinCos(Draw(left.TruncToInt() + right, low.TruncToInt() + above) * MathF.PI);
            return cos * (x - left - right) + sin * (y - low - above);
        }

        static float Ease(float share) => share * share * (3 - 2 * share);
    }

    /// <summary>A random value from −1 to 1 for a grid point. Values of neighbouring points are independent.</summary>
    public static float Draw(int x, int y)
    {
        var hash = (uint)x * 0x9E3779B9 ^ (uint)y * 0x85EBCA6B;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6D;
        hash = (hash ^ hash >> 12) * 0x297A2D39;
        return (hash ^ hash >> 15) / (float)uint.MaxValue * 2 - 1;
    }
}
