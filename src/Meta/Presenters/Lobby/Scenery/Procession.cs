namespace Pexa.Meta.Presenters.Lobby;

/// <summary>
/// Moves its children across its rectangle, evenly spaced. A child that leaves the rectangle comes in again on the
/// other side. They can also hop.
/// </summary>
public sealed class Procession : SceneBehaviour
{
    /// <summary>Part of a hop by which each child is ahead of the one before, so that they don't hop in step.</summary>
    const float PhaseStep = 0.37f;
    const float Squash = 0.14f,
        LeanDegrees = 7;

    readonly List<(RectTransform Rect, float Y)> _members = [];
    float _seconds;

    /// <summary>Speed to the right, in points per second.</summary>
    public float Speed { get; set; } = 10;
    public float HopHeight { get; set; }
    public float HopsPerSecond { get; set; } = 2;

    protected override void OnAwake()
    {
        foreach (var child in Object.Children)
        {
            var rect = child.Get<RectTransform>()!;
            _members.Add((rect, rect.AnchoredPosition.Y));
        }
    }

    protected override void OnFrame(in FrameTime time)
    {
        _seconds += time.UnscaledDelta;
        var width = Object.Get<RectTransform>()!.Size.X;
        for (var i = 0; i < _members.Count; i++)
        {
            var (rect, y) = _members[i];
            var progress = Fraction((float)i / _members.Count + _seconds * Speed / width);
            var hop = Fraction(_seconds * HopsPerSecond + i * PhaseStep);
            var height = 4 * hop * (1 - hop);
            rect.AnchoredPosition = new((progress - 0.5f) * width, y + height * HopHeight);
            if (HopHeight > 0)
                Deform(rect, hop, height);
        }
    }

    /// <summary>
    /// Squashes a child when it touches the ground, and tilts it back on the way up and forward on the way down.
    /// </summary>
    static void Deform(RectTransform rect, float hop, float height)
    {
        var flat = Squash * MathF.Pow(1 - height, 3);
        rect.Scale = new(1 + flat, 1 - flat, 1);
        rect.Tilt(LeanDegrees * MathF.Sin(hop * MathF.Tau));
    }

    static float Fraction(float value) => value - MathF.Floor(value);
}
