using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>A curve for each axis of a stick or of a plane.</summary>
public readonly struct AnimationCurvePair(BlobAnimationCurve ox, BlobAnimationCurve oy)
{
    public readonly BlobAnimationCurve Ox = ox;
    public readonly BlobAnimationCurve Oy = oy;

    public Vector2 Evaluate(Vector2 at) => Evaluate(at.X, at.Y);

    public Vector2 Evaluate(float x, float y) => new(Ox.Evaluate(x), Oy.Evaluate(y));
}
