/*
 * Compares, rounds and converts floating-point numbers and normalises quaternions, without keeping
 * any state. Rounding comes in two kinds: round and roundToOrder cut digits off, whereas
 * roundToOrderString goes to the nearest value. Equals measures a difference relative to the
 * larger number, whereas IsEqualByEpsilon uses a fixed distance.
 */
using System.Numerics;

namespace Kestro.Maths;

public static class KestroMath
{
    public const double RADTODEG = 57.29577951308232,
        DEGTORAD = 0.017453292519943295,
        EPSILON = 1.1920929e-07,
        MAX_RELATIVE_ERROR = 1e-07;

    /// <summary>Returns whether two numbers are equal, relative to the larger one.</summary>
    public static bool Equals(double x, double y, double eps)
    {
        var larger = Math.Max(Math.Abs(x), Math.Abs(y));
        // The larger size is 0 only if both numbers are 0; the early true avoids 0 / 0, whose NaN
        // would compare as unequal.
        return larger == 0 || Math.Abs((x - y) / larger) <= eps;
    }

    /// <summary>Cuts a number to a multiple of 1/<paramref name="pow"/>, without rounding.</summary>
    public static float round(float number, int pow) => (float)(int)(pow * number) / pow;

    /// <summary>
    /// Order 2 gives the factor 100, so 1.239 becomes 123 / 100 = 1.23 and -1.239 becomes -1.23.
    /// The order must not be negative, as the factor would be cut to 0.
    /// </summary>
    public static float roundToOrder(float number, int order) => round(number, (int)Math.Pow(10, order));

    /// <summary>
    /// Halves go to the even digit: 2.5 with order 0 gives 2.
    /// </summary>
    public static string roundToOrderString(float number, int order) => Math.Round((double)number, order).ToString();

    /// <summary>Returns the logarithm, or 0 if it isn't defined.</summary>
    public static float log(float arg, float _base) =>
        arg > 0 && _base > 0 && _base != 1 ? (float)(Math.Log(arg) / Math.Log(_base)) : 0;

    public static float radToDeg(float rad) => (float)(rad * RADTODEG);

    public static float degToRad(float deg) => (float)(deg * DEGTORAD);

    public static float ABSFloat(float value) => value < 0 ? -value : value;

    public static float MinFloat(float a, float b, float c, float d) => Lower(Lower(Lower(a, b), c), d);

    public static float MaxFloat(float a, float b, float c, float d) => Higher(Higher(Higher(a, b), c), d);

    /// <summary>
    /// Comparing with NaN is false, so a NaN in b is skipped but one in a is kept.
    /// </summary>
    static float Lower(float a, float b) => b < a ? b : a;

    static float Higher(float a, float b) => a < b ? b : a;
}

public static class FloatUtils
{
    public static bool IsEqualByEpsilon(float a, float b, float epsilon) => MathF.Abs(a - b) <= epsilon;
}

public static class QuaternionExtensions
{
    /// <summary>Normalises a quaternion. A zero quaternion gives NaN.</summary>
    public static Quaternion NormalizeQuorl(this Quaternion q) =>
        q * (1 / MathF.Sqrt(q.Y * q.Y + q.X * q.X + q.Z * q.Z + q.W * q.W));
}
