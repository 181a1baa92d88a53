/*
 * Computes angles, projections and smoothed motion from its arguments alone, without keeping
 * state. The smoothing functions share one spring approximation; the caller stores the velocity
 * between steps and passes it back by reference. Angle smoothing first moves the target to within
 * half a turn of the current angle and then runs as ordinary smoothing, so its results aren't
 * wrapped into a fixed range.
 */
using System.Numerics;
using Engine.Maths;
using static System.MathF;

namespace Pexa.Utils.Extensions;

/// <summary>Functions for smoothing and angles. Angles are in degrees.</summary>
public static class MathHelper
{
    public const float kEpsilonNormalSqrt = MathU.ShortestSide;
    public const float kEpisilon = Numbers.SmallestNormal;

    /// <summary>
    /// The multiplier is odd, so with arithmetic that wraps at 32 bits different inputs give
    /// different results.
    /// </summary>
    public static uint hash(uint i) => i * 0x83B58237 + 0xA9D919BF;

    public static uint hash(int i) => hash((uint)i);

    public static float EngineMathStyleZeroIsOneSign(float f) => f >= 0 ? 1 : -1;

    /// <summary>Returns the difference between two angles, at most half a turn. A difference of exactly half a turn
    /// changes its sign.</summary>
    public static float SignedAngle(float a, float b)
    {
        var difference = b - a;
        var half = MathU.Sign(difference) * 180;
        // The remainder keeps the sign of its left side, so the half turn added must have the sign
        // of the difference: 190 becomes 370 % 360 - 180 = -170.
        return (difference + half) % 360 - half;
    }

    /// <summary>
    /// The angle is negative only if the cross product points away from the axis; at right angles
    /// to the axis it stays positive.
    /// </summary>
    public static float SignedAngle(Vector3 from, Vector3 to, Vector3 axis) =>
        Vector3.Dot(Vector3.Cross(from, to), axis) < 0 ? -Angle(from, to) : Angle(from, to);

    public static float Angle(Vector3 from, Vector3 to)
    {
        var sides = Sqrt(from.LengthSquared() * to.LengthSquared());
        // Dividing by both lengths lets the vectors have any length; almost zero ones give 0
        // instead of a division by zero.
        return sides < kEpsilonNormalSqrt ? 0 : MathU.Acos(Vector3.Dot(from, to) / sides) * Euler.ToDegrees;
    }

    public static float MoveTowards(float current, float target, float maxDelta)
    {
        // A target within reach is returned itself, so repeated steps end exactly on it. A
        // negative maxDelta moves away from the target.
        var difference = target - current;
        return maxDelta >= Abs(difference) ? target
            : difference >= 0 ? current + maxDelta
            : current - maxDelta;
    }

    /// <summary>
    /// The result isn't wrapped: halfway from 350 to 10 is 360.
    /// </summary>
    public static float LerpAngle(float a, float b, float t) => a + DeltaAngle(a, b) * MathU.Clamp(t, 0, 1);

    /// <summary>Wraps a value into the range from 0 to <paramref name="length"/>.</summary>
    public static float Repeat(float t, float length) => MathU.Clamp(t - Floor(t / length) * length, 0, length);

    /// <summary>Returns the smaller difference between two angles, above -180 and up to 180.</summary>
    public static float DeltaAngle(float current, float target)
    {
        var difference = Repeat(target - current, 360);
        return difference > 180 ? difference - 360 : difference;
    }

    public static float SmoothDampAngle(
        float current,
        float target,
        ref float currentVelocity,
        float smoothTime,
        float maxSpeed,
        float deltaTime
    ) =>
        SmoothDamp(
            current,
            current + DeltaAngle(current, target),
            ref currentVelocity,
            smoothTime,
            maxSpeed,
            deltaTime
        );

    /// <summary>Moves a value towards a target like a spring that doesn't overshoot.</summary>
    public static float SmoothDamp(
        float current,
        float target,
        ref float currentVelocity,
        float smoothTime,
        float maxSpeed,
        float deltaTime
    )
    {
        // Must come first, as it raises a too small smoothTime that the next line uses.
        var (omega, k) = Spring(ref smoothTime, deltaTime);
        var maxChange = smoothTime * maxSpeed;
        // Limiting the distance limits the speed; the spring then pulls towards current - change,
        // which is nearer than a far target.
        var change = MathU.Clamp(current - target, -maxChange, maxChange);
        var temp = (currentVelocity + omega * change) * deltaTime;
        var output = current - change + k * (change + temp);
        // True if the output has reached or passed the target coming from above, or passed it from
        // below.
        if (target - current > 0 == output > target)
        {
            currentVelocity = (target - target) / deltaTime;
            return target;
        }
        currentVelocity = k * (currentVelocity - omega * temp);
        return output;
    }

    /// <inheritdoc cref="SmoothDamp(float, float, ref float, float, float, float)"/>
    public static Vector2 SmoothDamp(
        Vector2 current,
        Vector2 target,
        ref Vector2 currentVelocity,
        float smoothTime,
        float maxSpeed,
        float deltaTime
    )
    {
        var (omega, k) = Spring(ref smoothTime, deltaTime);
        var change = ClampMagnitude(current - target, smoothTime * maxSpeed);
        var temp = (currentVelocity + omega * change) * deltaTime;
        var output = current - change + k * (change + temp);
        // A positive product means that the output lies beyond the target, seen from the start.
        if (Vector2.Dot(target - current, output - target) > 0)
        {
            currentVelocity = (target - target) / deltaTime;
            return target;
        }
        currentVelocity = k * (currentVelocity - omega * temp);
        return output;
    }

    /// <summary>Returns the part of a vector that is parallel to another one.</summary>
    public static Vector3 Project(Vector3 vector, Vector3 onNormal)
    {
        var square = Vector3.Dot(onNormal, onNormal);
        // Dividing by the squared length allows a normal of any length.
        return square < kEpisilon ? Vector3.Zero : onNormal * Vector3.Dot(vector, onNormal) / square;
    }

    public static Vector3 ProjectOnPlane(Vector3 vector, Vector3 planeNormal) => vector - Project(vector, planeNormal);

    public static Vector2 ClampMagnitude(Vector2 vector, float maxLength) =>
        vector.LengthSquared() <= maxLength * maxLength ? vector : vector.NormalizeOrZero() * maxLength;

    static (float Omega, float K) Spring(ref float smoothTime, float deltaTime)
    {
        smoothTime = smoothTime > 1e-4f ? smoothTime : 1e-4f;
        var omega = 2 / smoothTime;
        var x = omega * deltaTime;
        // Approximates e^-x, the decay in one step, and stays between 0 and 1 for long steps too.
        // A smoothTime of 0.2 and a deltaTime of 0.02 give x = 0.2 and about 0.819.
        return (omega, 1 / (x + 1 + x * (x * 0.48f) + x * (x * (x * 0.235f))));
    }
}
