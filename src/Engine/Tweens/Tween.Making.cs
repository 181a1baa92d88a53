/*
 * Builds tweens from a getter, a setter, a target and a duration, and differs between value types
 * only in the function that mixes start and target. Constructing a tween also registers it with
 * the current TweenRunner, so a GameHost must be running or the call throws. The getter is not
 * read here but when the tween first applies a value, so a delayed tween starts from the value of
 * that moment.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Tweens;

public abstract partial class Tween
{
    /// <summary>
    /// The mix isn't clamped: in the second incremental loop from 0 to 10, a share of 1.5 gives 15.
    /// </summary>
    public static ValueTween To(Func<float> get, Action<float> set, float to, float duration) =>
        new ValueTween<float>(get, set, to, duration, float.Lerp);

    public static ValueTween To(Func<Vector2> get, Action<Vector2> set, Vector2 to, float duration) =>
        new ValueTween<Vector2>(get, set, to, duration, Vector2.Lerp);

    public static ValueTween To(Func<Vector3> get, Action<Vector3> set, Vector3 to, float duration) =>
        new ValueTween<Vector3>(get, set, to, duration, Vector3.Lerp);

    public static ValueTween To(Func<Vector4> get, Action<Vector4> set, Vector4 to, float duration) =>
        new ValueTween<Vector4>(get, set, to, duration, Vector4.Lerp);

    public static ValueTween To(Func<Color> get, Action<Color> set, Color to, float duration) =>
        new ValueTween<Color>(get, set, to, duration, Color.Lerp);

    /// <summary>
    /// The difference is taken as double because int subtraction could overflow. Halves round to
    /// the even number: from 0 to 5, a share of 0.5 gives 2.
    /// </summary>
    public static ValueTween To(Func<int> get, Action<int> set, int to, float duration) =>
        new ValueTween<int>(
            get,
            set,
            to,
            duration,
            (from, to, share) => (int)Math.Round(from + ((double)to - from) * share)
        );

    /// <summary>Turns angles in degrees, each in the shorter direction.</summary>
    public static ValueTween Turn(Func<Vector3> get, Action<Vector3> set, Vector3 to, float duration) =>
        new ValueTween<Vector3>(
            get,
            set,
            to,
            duration,
            (from, to, share) =>
                from + share * new Vector3(Shorter(to.X - from.X), Shorter(to.Y - from.Y), Shorter(to.Z - from.Z))
        );

    /// <summary>
    /// Brings a difference into -180 to 180: from 10 to 350 degrees it is 340, which becomes -20.
    /// </summary>
    static float Shorter(float angle) => MathF.IEEERemainder(angle, 360);

    /// <summary>Moves along a smooth curve through points at constant speed, beginning at the current
    /// position.</summary>
    public static ValueTween Along(Func<Vector3> get, Action<Vector3> set, float duration, params Vector3[] points) =>
        new PathTween(get, set, points, duration);

    /// <summary>Ends all tweens, or those with an id. They stop where they are, unless <paramref name="complete"/> is
    /// true.</summary>
    public static void KillAll(string? id = null, bool complete = false) => TweenRunner.Current.Kill(id, complete);
}
