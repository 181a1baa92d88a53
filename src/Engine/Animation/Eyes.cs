using System.Numerics;
using Engine.Maths;

namespace Engine.Animation;

/// <summary>Lets a body blink now and then, and look around. The body needs the bones <c>Face</c> for the eyes, and
/// <c>Gaze</c> for the pupils.</summary>
sealed class Eyes(Skeleton skeleton)
{
    const float BlinkTime = 0.13f,
        Closed = 0.08f,
        Widest = 0.016f;

    static uint createdCount;

    readonly int face = skeleton.IndexOf("Face"),
        gaze = skeleton.IndexOf("Gaze");
    XorShift random = new(++createdCount * 7919);
    float untilBlink = 1,
        untilLook;
    Vector3 wanted,
        now;

    public void Update(Span<BonePose> pose, float delta)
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
