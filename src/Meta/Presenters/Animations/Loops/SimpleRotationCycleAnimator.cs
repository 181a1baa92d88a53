namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Turns a rect to one angle, jumps to a second angle, and turns back to the start. The default angles make a steady
/// spin of it, others a swing.
/// </summary>
public sealed class SimpleRotationCycleAnimator : SimpleCycleAnimator
{
    public RectTransform RectTransform { get; set; } = null!;
    public Vector3 StartRotation { get; set; }
    public Vector3 FinishRotation { get; set; } = new(0, 0, -179.9f);
    public Vector3 MiddleChangeRotation { get; set; } = new(0, 0, 179.9f);
    public BlobAnimationCurve Curve1 { get; set; } = Motion.Straight;
    public BlobAnimationCurve Curve2 { get; set; } = Motion.Straight;

    public override void StartAnimation()
    {
        InitSequence().Append(StartDelay).Append(Cycle);
        RectTransform.Rotation = StartRotation;
    }

    protected override void Cycle() =>
        NewCycle()
            .Append(RectTransform.TurnTo(FinishRotation, Duration).Eased(Curve1))
            .Append(
                Tween
                    .Turn(
                        () => MiddleChangeRotation,
                        angles => RectTransform.Rotation = angles,
                        StartRotation,
                        Duration
                    )
                    .Eased(Curve2)
            )
            .Append(Interval);
}
