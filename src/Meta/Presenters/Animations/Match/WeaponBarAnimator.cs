/*
 * Moves the panel between poses taken from two configurations, one for showing and one for hiding.
 * Animate takes the starting pose at once and then tweens position, scale, tilt and alpha together
 * to the target, while SetTargetParameters stops the animation and jumps there. Both set their
 * pose through Pose, so a jump covers the same properties as a run.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Animates how the panel of the held item appears and disappears.</summary>
public sealed class WeaponBarAnimator : TweenAnimator
{
    public CanvasGroup Group { get; set; } = null!;
    public AnimationConfiguration Show { get; set; } = new();
    public AnimationConfiguration Hide { get; set; } = new();

    public void AnimateShow() => Animate(Show, withDelay: true);

    /// <param name="onComplete">Not called if the panel is shown again meanwhile.</param>
    public void AnimateHide(bool withDelay, Action? onComplete = null) => Animate(Hide, withDelay, onComplete);

    public void SetShow() => SetTargetParameters(Show);

    public void SetHidden() => SetTargetParameters(Hide);

    public void Animate(AnimationConfiguration configuration, bool withDelay, Action? onComplete = null)
    {
        var bar = Rect;
        var seconds = configuration.Duration;
        // Comes before the delay, so the panel waits in its starting pose. A run begins from this
        // pose even if the panel was elsewhere, for example half-way through the opposite
        // animation.
        Pose(
            configuration.StartingPosition,
            configuration.StartingScale,
            configuration.StartingRotation,
            configuration.StartingAlpha
        );
        // X and Y are tweened apart because each has its own curve. The joined tweens share one
        // duration, so they end together.
        InitSequence()
            .Append(withDelay ? configuration.Delay : 0)
            .Append(bar.MoveXTo(configuration.TargetPosition.X, seconds).Eased(configuration.PositionXCurve))
            .Join(bar.MoveYTo(configuration.TargetPosition.Y, seconds).Eased(configuration.PositionYCurve))
            .Join(bar.ScaleXTo(configuration.TargetScale.X, seconds).Eased(configuration.ScaleXCurve))
            .Join(bar.ScaleYTo(configuration.TargetScale.Y, seconds).Eased(configuration.ScaleYCurve))
            .Join(bar.TiltTo(configuration.TargetRotation, seconds).Eased(configuration.RotationCurve))
            .Join(Group.FadeTo(configuration.TargetAlpha, seconds).Eased(configuration.AlphaCurve))
            .OnComplete(() => onComplete?.Invoke());
    }

    public void SetTargetParameters(AnimationConfiguration configuration)
    {
        // A sequence still running would go on writing these properties and overwrite the pose.
        Stop();
        Pose(
            configuration.TargetPosition,
            configuration.TargetScale,
            configuration.TargetRotation,
            configuration.TargetAlpha
        );
    }

    void Pose(Vector2 position, Vector2 scale, float angle, float alpha)
    {
        Rect.AnchoredPosition = position;
        Rect.Scale = new Vector3(scale, 1);
        Rect.Tilt(angle);
        Group.Alpha = alpha;
    }

    /// <summary>
    /// By default both ends are equal: position 0, scale 1, angle 0 and alpha 1. A configuration
    /// therefore sets only what should change, and hiding depends on the target values it is given.
    /// </summary>
    public sealed class AnimationConfiguration : IOwnedData
    {
        /// <summary>
        /// Seconds before the tweens start. AnimateShow applies it, while AnimateHide leaves that
        /// to its caller.
        /// </summary>
        public float Delay { get; set; }
        public float Duration { get; set; } = 0.3f;
        public Vector2 StartingPosition { get; set; }
        public Vector2 StartingScale { get; set; } = Vector2.One;
        public float StartingRotation { get; set; }
        public float StartingAlpha { get; set; } = 1;
        public Vector2 TargetPosition { get; set; }
        /// <summary>
        /// Passes the target before it settles: on a way from 0 to 100 the panel is at 110 after
        /// 60% of the time.
        /// </summary>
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
