namespace Pexa.Meta.Presenters.Animations;

/// <summary>Brings the panel of the held item in, and takes it out.</summary>
public sealed class WeaponBarAnimator : TweenAnimator
{
    public CanvasGroup Group { get; set; } = null!;
    public AnimationConfiguration Show { get; set; } = new();
    public AnimationConfiguration Hide { get; set; } = new();

    public void AnimateShow() => Animate(Show, withDelay: true);

    /// <param name="onComplete">Is not called when the panel is shown again meanwhile.</param>
    public void AnimateHide(bool withDelay, Action? onComplete = null) => Animate(Hide, withDelay, onComplete);

    public void SetShow() => SetTargetParameters(Show);

    public void SetHidden() => SetTargetParameters(Hide);

    public void Animate(AnimationConfiguration way, bool withDelay, Action? onComplete = null)
    {
        var bar = Rect;
        var seconds = way.Duration;
        Pose(way.StartingPosition, way.StartingScale, way.StartingRotation, way.StartingAlpha);
        InitSequence()
            .Append(withDelay ? way.Delay : 0)
            .Append(bar.MoveXTo(way.TargetPosition.X, seconds).Eased(way.PositionXCurve))
            .Join(bar.MoveYTo(way.TargetPosition.Y, seconds).Eased(way.PositionYCurve))
            .Join(bar.ScaleXTo(way.TargetScale.X, seconds).Eased(way.ScaleXCurve))
            .Join(bar.ScaleYTo(way.TargetScale.Y, seconds).Eased(way.ScaleYCurve))
            .Join(bar.TiltTo(way.TargetRotation, seconds).Eased(way.RotationCurve))
            .Join(Group.FadeTo(way.TargetAlpha, seconds).Eased(way.AlphaCurve))
            .OnComplete(() => onComplete?.Invoke());
    }

    public void SetTargetParameters(AnimationConfiguration way)
    {
        Stop();
        Pose(way.TargetPosition, way.TargetScale, way.TargetRotation, way.TargetAlpha);
    }

    void Pose(Vector2 position, Vector2 scale, float angle, float alpha)
    {
        Rect.AnchoredPosition = position;
        Rect.Scale = new Vector3(scale, 1);
        Rect.Tilt(angle);
        Group.Alpha = alpha;
    }

    public sealed class AnimationConfiguration : IOwnedData
    {
        public float Delay { get; set; }
        public float Duration { get; set; } = 0.3f;
        public Vector2 StartingPosition { get; set; }
        public Vector2 StartingScale { get; set; } = Vector2.One;
        public float StartingRotation { get; set; }
        public float StartingAlpha { get; set; } = 1;
        public Vector2 TargetPosition { get; set; }
        public BlobAnimationCurve PositionXCurve { get; set; } = Motion.Overshoot;
        public BlobAnimationCurve PositionYCurve { get; set; } = Motion.Smooth;
        public Vector2 TargetScale { get; set; } = Vector2.One;
        public BlobAnimationCurve ScaleXCurve { get; set; } = Motion.Overshoot;
        public BlobAnimationCurve ScaleYCurve { get; set; } = Motion.Overshoot;
        public float TargetRotation { get; set; }
        public BlobAnimationCurve RotationCurve { get; set; } = Motion.Overshoot;
        public float TargetAlpha { get; set; } = 1;
        public BlobAnimationCurve AlphaCurve { get; set; } = Motion.Smooth;
    }
}
