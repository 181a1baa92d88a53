using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>A pair of curves, for the two axes of a stick or a plane.</summary>
public readonly struct AnimationCurvePair(BlobAnimationCurve ox, BlobAnimationCurve oy)
{
    public readonly BlobAnimationCurve Ox = ox;
    public readonly BlobAnimationCurve Oy = oy;

    public Vector2 Evaluate(Vector2 point) => Evaluate(point.X, point.Y);

    public Vector2 Evaluate(float x, float y) => new(Ox.Evaluate(x), Oy.Evaluate(y));
}
