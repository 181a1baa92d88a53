using System.Numerics;
using Engine.Entities;

namespace Engine.Animation;

/// <summary>Something that happens at a time of a clip: a step, a swing.</summary>
public readonly record struct ClipEvent(float Time, string Name, float Value);

/// <summary>A movement of a skeleton, told as differences from its rest so that a short body and a tall one can both play it.
/// Sampled evenly: reading a pose is one blend a bone. Bones that it does not move are not stored.</summary>
public sealed class Clip(
    string name,
    float length,
    bool loop,
    int[] bones,
    BonePose[][] samples,
    ClipEvent[]? events = null
)
{
    public const int SamplesPerSecond = 30;

    public Hash128 Id { get; } = Hash128.Of(name);
    public string Name => name;
    public float Length => length;
    public bool Loop => loop;

    /// <summary>Metres that the feet cover in one round of a loop; 0 for what does not walk.</summary>
    public float Ground { get; init; }
    public int[] Bones => bones;
    public ClipEvent[] Events { get; } = events ?? [];

    /// <summary>Blends the pose at a time into <paramref name="pose"/>; an additive clip goes on top of what is there.</summary>
    public void Sample(
        float time,
        float weight,
        Span<BonePose> pose,
        ReadOnlySpan<float> mask = default,
        bool additive = false
    )
    {
        if (weight <= 0 || samples.Length == 0)
            return;
        var last = samples.Length - 1;
        var at = length > 0 ? Math.Clamp(time / length, 0, 1) * last : 0;
        var first = Math.Min((int)at, last);
        var a = samples[first];
        var b = samples[Math.Min(first + 1, last)];
        var t = at - first;
        for (var i = 0; i < bones.Length; i++)
        {
            var bone = bones[i];
            var share = mask.IsEmpty ? weight : weight * mask[bone];
            if (share <= 0)
                continue;
            ref var target = ref pose[bone];
            var position = Vector3.Lerp(a[i].Position, b[i].Position, t);
            var rotation = Blend(a[i].Rotation, b[i].Rotation, t);
            var scale = Vector3.Lerp(a[i].Scale, b[i].Scale, t);
            if (additive)
            {
                target.Position += position * share;
                target.Rotation = Quaternion.Normalize(target.Rotation * Blend(Quaternion.Identity, rotation, share));
                target.Scale *= Vector3.Lerp(Vector3.One, scale, share);
            }
            else if (share >= 1)
                target = new BonePose(position, rotation, scale);
            else
            {
                target.Position = Vector3.Lerp(target.Position, position, share);
                target.Rotation = Blend(target.Rotation, rotation, share);
                target.Scale = Vector3.Lerp(target.Scale, scale, share);
            }
        }
    }

    static Quaternion Blend(Quaternion a, Quaternion b, float t)
    {
        var sign = Quaternion.Dot(a, b) < 0 ? -t : t;
        return Quaternion.Normalize(a * (1 - t) + b * sign);
    }
}
