using System.Numerics;
using Engine.Entities;

namespace Engine.Animation;

/// <summary>An event at a time of a clip, such as a step or a swing.</summary>
public readonly record struct ClipEvent(float Time, string Name, float Value);

/// <summary>A movement of a skeleton. It is stored as differences from the rest pose, so that short and tall bodies can
/// play it. There are samples at equal intervals, only for the bones that the clip moves.</summary>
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

    /// <summary>Metres that the feet cover in a round of a loop; 0 for a clip without walking.</summary>
    public float Ground { get; init; }
    public int[] Bones => bones;
    public ClipEvent[] Events { get; } = events ?? [];

    /// <summary>Blends the clip's pose at a time into <paramref name="pose"/>. An additive clip is added to what is
    /// there.</summary>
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
        var sampleTime = length > 0 ? Math.Clamp(time / length, 0, 1) * last : 0;
        var first = Math.Min((int)sampleTime, last);
        var a = samples[first];
        var b = samples[Math.Min(first + 1, last)];
        var t = sampleTime - first;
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
