namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Flies an object, or several copies of it, along a curve to a goal. Several flights may run at the same time.
/// </summary>
public sealed class FlyAnimator : TweenAnimator
{
    const float Gap = 0.1f;

    public float Duration { get; set; } = 0.75f;

    /// <summary>
    /// How far the curve bends away from the straight line to the goal, as a share of that line's length.
    /// </summary>
    public float Size { get; set; } = 0.01f;
    public bool PositiveDir { get; set; } = true;
    public Ease Ease { get; set; } = Ease.InExpo;

    /// <summary>Largest distance from the start at which a copy may appear.</summary>
    public float Spread { get; set; } = 50;

    /// <param name="startPosition">Anchored position in the parent of <paramref name="source"/>.</param>
    /// <param name="amount">Number of objects that fly. From 2 on these are copies, and the source is hidden.</param>
    public Sequence Animate(
        RectTransform source,
        RectTransform destinationPoint,
        Vector2 startPosition,
        int amount,
        Action? complete = null
    )
    {
        var flight = Current = GetNewSequence().OnComplete(() => complete?.Invoke());
        if (amount < 2)
        {
            flight.Append(FlightOf(source, destinationPoint, startPosition));
            return flight;
        }
        for (var i = 0; i < amount; i++)
        {
            var copy = CreateAnimationElement(source);
            flight.Insert(
                i * Gap,
                FlightOf(copy, destinationPoint, startPosition + GetRandomOffset()).Append(copy.Object.Destroy)
            );
            flight.OnKill(copy.Object.Destroy);
        }
        return flight;
    }

    public Sequence Animate(
        RectTransform source,
        RectTransform destinationPoint,
        Vector2 startPosition,
        Action? complete = null
    ) => Animate(source, destinationPoint, startPosition, 1, complete);

    /// <summary>The two points that a flight passes after its start: the top of the curve and the goal.</summary>
    public static Vector3[] GetSequenceOfPoints(RectTransform rectA, RectTransform rectB, float size, bool up)
    {
        var from = rectA.ToWorld(rectA.Rect.Center);
        var to = rectB.ToWorld(rectB.Rect.Center);
        var bend = Vector3.Cross(to - from, Vector3.UnitZ) * (up ? size : -size);
        return [(from + to) / 2 + bend, to];
    }

    static RectTransform CreateAnimationElement(RectTransform source)
    {
        source.Object.Active = false;
        return source.Object.Copy(source.Stage, source.Object.Parent).Get<RectTransform>()!;
    }

    Vector2 GetRandomOffset() => new(Motion.RandomAround(0, Spread), Motion.RandomAround(0, Spread));

    Sequence FlightOf(RectTransform element, RectTransform goal, Vector2 start)
    {
        element.Object.Active = false;
        element.AnchoredPosition = start;
        return new Sequence()
            .Append(Gap)
            .Append(() => element.Object.Active = true)
            .Append(element.FlyThrough(Duration, GetSequenceOfPoints(element, goal, Size, PositiveDir)).Eased(Ease));
    }
}
