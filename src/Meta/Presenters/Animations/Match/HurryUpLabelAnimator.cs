/*
 * Builds one sequence from the keypoints: for each, a callback switches the two objects on or off,
 * then the caption moves and scales while the trail moves beside it. Animate activates the object,
 * plays the sound and queues the steps in array order. SetHidden is also the sequence's completion
 * callback, so the object deactivates itself after the last step.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Flies a notice across the screen with a trail behind it, then hides it.</summary>
public sealed class HurryUpLabelAnimator : TweenAnimator
{
    public RectTransform Caption { get; set; } = null!;
    public RectTransform Trace { get; set; } = null!;
    public Keypoint[] Keypoints { get; set; } = [];
    public Hash128 Sound { get; set; }

    public void Animate()
    {
        var flight = InitSequence();
        Object.Active = true;
        PlaySound(Sound);
        foreach (var point in Keypoints)
        {
            var seconds = point.TransitionDuration;
            // The flags are set in a callback because the loop only builds the sequence; set
            // directly, the last keypoint's flags would win before the flight began.
            flight
                .Append(() =>
                {
                    Caption.Object.Active = point.EnableLabel;
                    Trace.Object.Active = point.EnableTrace;
                })
                .Append(Caption.MoveTo(point.LabelPosition, seconds).Eased(point.PositionCurve))
                .Join(Caption.ScaleTo(new Vector3(point.LabelScale, 1), seconds).Eased(point.ScaleCurve))
                .Join(Trace.MoveTo(point.TracePosition, seconds).Eased(point.PositionCurve));
        }
        flight.OnComplete(SetHidden);
    }

    public void SetHidden()
    {
        Stop();
        Object.Active = false;
    }

    public sealed class Keypoint : IOwnedData
    {
        public Vector2 LabelPosition { get; set; }
        public Vector2 TracePosition { get; set; }
        public Vector2 LabelScale { get; set; } = Vector2.One;
        public BlobAnimationCurve PositionCurve { get; set; } = Motion.Smooth;
        public BlobAnimationCurve ScaleCurve { get; set; } = Motion.Smooth;
        /// <summary>
        /// Seconds for the way to this keypoint; steps of 0.3, 1 and 0.3 make a flight of 1.6.
        /// </summary>
        public float TransitionDuration { get; set; }
        public bool EnableLabel { get; set; } = true;
        public bool EnableTrace { get; set; } = true;
    }
}
