using System.Numerics;
using Engine.Maths;

namespace Engine.Animation;

/// <summary>Blinks now and then, and lets the eyes wander: on bodies with the bones <c>Face</c> for the eyes and <c>Gaze</c> for
/// the pupils.</summary>
sealed class Eyes(Skeleton skeleton)
{
    const float BlinkTime = 0.13f,
        Closed = 0.08f,
        Widest = 0.016f;

    static uint bodies;

    readonly int face = skeleton.IndexOf("Face"),
        gaze = skeleton.IndexOf("Gaze");
    XorShift random = new(++bodies * 7919);
    float untilBlink = 1,
        untilLook;
    Vector3 wanted,
        now;

    public void Live(Span<BonePose> pose, float delta)
    {
        if (face < 0 || gaze < 0)
            return;
        untilBlink -= delta;
        if (untilBlink < -BlinkTime)
            untilBlink = random.NextInt(5) == 0 ? 0.05f : random.NextFloat(1.5f, 5);
        if (untilBlink < 0)
        {
            var open = MathF.Max(Closed, MathF.Abs(1 + 2 * untilBlink / BlinkTime));
            pose[face].Scale.Y *= open;
            pose[gaze].Scale.Y *= open;
        }
        untilLook -= delta;
        if (untilLook < 0)
        {
            untilLook = random.NextFloat(0.6f, 3);
            wanted =
                random.NextInt(3) == 0
                    ? Vector3.Zero
                    : new Vector3(random.NextFloat(-1, 1), random.NextFloat(-0.6f, 0.6f), 0) * Widest;
        }
        now += (wanted - now) * Math.Min(1, delta * 25);
        pose[gaze].Position += now / skeleton.Stride;
    }
}
