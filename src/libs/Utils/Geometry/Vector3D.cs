/*
 * Interpolates between points and reads vectors from text.
 */
using System.Numerics;
using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.Maths;

public static class Vector3D
{
    /// <summary>
    /// The ratio isn't clamped: 0 gives a, 1 gives b, and 2 a point beyond b.
    /// </summary>
    public static Vector3 getDivisionPoint3D(Vector3 a, Vector3 b, float ratio) => a + (b - a) * ratio;

    /// <summary>Parses three numbers that are separated by spaces.</summary>
    public static Vector3 GetFromString(string vector3String)
    {
        // Repeated spaces produce empty parts that take a number's place; parts after the third
        // are ignored.
        var parts = vector3String.Split(' ');
        if (parts.Length >= 3)
            return new(parts[0].ParseFloat(), parts[1].ParseFloat(), parts[2].ParseFloat());
        Log.Error($"Wrong Vector3 string!!! - {vector3String}");
        return Vector3.Zero;
    }
}
