namespace Pexa.Meta.Presenters.Common;

/// <summary>Reports which segment of a wheel the pointer is over.</summary>
public sealed class RadialPointerDetector : SceneBehaviour, IPointerMove
{
    public enum Direction
    {
        Clockwise = 1,
        CounterClockwise,
    }

    readonly ReactiveEvent<int> _enteredSegment = new(),
        _exitedSegment = new();
    int? _currentSegment;

    public int Segments { get; set; } = 1;
    public float FarDeadZoneScale { get; set; } = 1;

    /// <summary>Direction from the centre in which the first segment begins.</summary>
    public Vector2 StartVector { get; set; } = Vector2.UnitY;
    public Direction CountingDirection { get; set; } = Direction.Clockwise;

    /// <summary>Hub of the wheel, around which the segments lie.</summary>
    public RectTransform Center { get; set; } = null!;

    /// <summary>Returns the number of segments, and streams of those that the pointer enters and leaves.</summary>
    public int Provide(out (IObservable<int> Entered, IObservable<int> Exited) listeners)
    {
        listeners = (_enteredSegment, _exitedSegment);
        return Segments;
    }

    public void OnPointerMove(PointerData pointer)
    {
        var segment = Center.ScreenToLocal(pointer.Position, out var offset) ? SegmentAt(offset) : null;
        if (segment == _currentSegment)
            return;
        if (_currentSegment is { } left)
            _exitedSegment.Raise(left);
        _currentSegment = segment;
        if (segment is { } entered)
            _enteredSegment.Raise(entered);
    }

    protected override void OnEnabled() => _currentSegment = null;

    int? SegmentAt(Vector2 offset)
    {
        var wheel = Object.Get<RectTransform>()!.Size;
        var outerRadius = MathF.Max(wheel.X, wheel.Y) / 2 * FarDeadZoneScale;
        var innerRadius = MathF.Min(Center.Size.X, Center.Size.Y) / 4;
        if (offset.Length() <= innerRadius || offset.Length() >= outerRadius)
            return null;
        // Counterclockwise angle from the start vector to the pointer, in full turns.
        var turns =
            MathF.Atan2(StartVector.X * offset.Y - StartVector.Y * offset.X, Vector2.Dot(StartVector, offset))
            / MathF.Tau;
        var slice = Math.Min((int)((turns < 0 ? turns + 1 : turns) * Segments), Segments - 1);
        return CountingDirection == Direction.Clockwise ? Segments - 1 - slice : slice;
    }
}
