/*
 * Places the rects of its children on an arc and tweens one shared angle offset from 0 to
 * AngleStep. After each looped step MoveFirstToEnd rotates the list and sets the offset back to 0,
 * which looks like steady motion. StopCarousel replaces the loop with one last, slower step.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Arranges its children on an arc and turns it step by step, until <see cref="StopCarousel"/> brings it to rest.
/// </summary>
public sealed class UIArcCarousel : TweenAnimator
{
    readonly ReactiveEvent<Unit> _onMove = new();
    readonly List<RectTransform> _elements = [];
    float _currentAngleOffset;

    public float Radius { get; set; } = 120;
    public float AngleStep { get; set; } = 20;
    public float StepDuration { get; set; } = 0.2f;
    public float FinishStepDuration { get; set; } = 0.5f;
    public float EndDelay { get; set; } = 1;
    public Ease LoopEase { get; set; } = Ease.Linear;
    public BlobAnimationCurve StopRotationCurve { get; set; } = Motion.Overshoot;

    /// <summary>Raised after each step, when the first element has become the last.</summary>
    public IObservable<Unit> OnMove => _onMove;
    /// <summary>
    /// An index, not an element; with an even count it is the later of the two in the middle, such
    /// as 2 of 4.
    /// </summary>
    public int MiddleElement => _elements.Count / 2;
    public IReadOnlyList<RectTransform> Elements => _elements;

    public void StartCarousel()
    {
        if (_elements.Count == 0)
            return;
        InitSequence().Append(Step(StepDuration).Eased(LoopEase)).Looped().OnLoop(MoveFirstToEnd);
    }

    /// <summary>
    /// No MoveFirstToEnd follows this step, so the list keeps its order and the offset stays at
    /// AngleStep: of five elements, index 3 ends at the top.
    /// </summary>
    public void StopCarousel(Action? onComplete = null) =>
        InitSequence()
            .Append(Step(FinishStepDuration).Eased(StopRotationCurve))
            .Append(EndDelay)
            .OnComplete(() => onComplete?.Invoke());

    protected override void OnAwake()
    {
        _elements.AddRange(Object.Children.Select(child => child.Get<RectTransform>()).OfType<RectTransform>());
        Turn(0);
    }

    ValueTween Step(float duration)
    {
        _currentAngleOffset = 0;
        return Tween.To(() => _currentAngleOffset, Turn, AngleStep, duration);
    }

    void MoveFirstToEnd()
    {
        // Taking over the next index and losing the offset cancel out: of five, index 3 at offset
        // 20 has angle 0, as has index 2 at offset 0. Just the first element jumps, to the far
        // end.
        _elements.Add(_elements[0]);
        _elements.RemoveAt(0);
        Turn(0);
        _onMove.Raise(Unit.Default);
    }

    void Turn(float offset)
    {
        _currentAngleOffset = offset;
        for (var i = 0; i < _elements.Count; i++)
        {
            // Centres the row on the top of the arc: five elements with a step of 20 get -40, -20,
            // 0, 20 and 40. Angles count from the top to the right, hence sine for X and cosine
            // for Y.
            var angle = AngleStep * (i - (_elements.Count - 1) / 2f) - offset;
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
            _elements[i].AnchoredPosition = new Vector2(sin, cos) * Radius;
            _elements[i].Tilt(-angle);
        }
    }
}
