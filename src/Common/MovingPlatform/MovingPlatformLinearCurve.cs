namespace Pexa.Common.MovingPlatform;

/// <summary>Curve for the distance between two waypoints by the elapsed share of the time. It consists of straight
/// lines between points.</summary>
public readonly struct MovingPlatformLinearCurve(params Vector2[] values)
{
    /// <summary>Maximum error up to which samples are replaced by a straight line.</summary>
    const float Tolerance = 0.002f;

    readonly Vector2[] _values = values;

    public ReadOnlySpan<Vector2> Values => _values;

    public static MovingPlatformLinearCurve CreateFromAnimationCurve(IReadOnlyList<Vector2> samples) =>
        samples.Count == 0
            ? new(Vector2.Zero, Vector2.One)
            : new([.. RamerDouglasPeucker.Simplify(samples, Tolerance)]);

    public float Evaluate(float t)
    {
        if (float.IsNaN(t) || _values is not { Length: > 0 })
            return 0;
        if (t <= _values[0].X)
            return _values[0].Y;
        for (var i = 1; i < _values.Length; i++)
        {
            var (from, to) = (_values[i - 1], _values[i]);
            if (t == to.X)
                return to.Y;
            if (t < to.X)
                return from.Y + (t - from.X) / (to.X - from.X) * (to.Y - from.Y);
        }
        return _values[^1].Y;
    }
}
