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

    readonly int sampleCount = samples.Length;
    readonly Quaternion[] rotations = [.. samples.SelectMany(pose => pose.Select(bone => bone.Rotation))];

    /// <summary>For each bone its positions, or null: four of five bones only turn. Every hero has clips of their own,
    /// so this saves half of many megabytes.</summary>
    readonly Vector3[]?[] positions = Changing(samples, bones.Length, bone => bone.Position, Vector3.Zero);

    /// <summary>For each bone its scales, or null if it keeps its size.</summary>
    readonly Vector3[]?[] scales = Changing(samples, bones.Length, bone => bone.Scale, Vector3.One);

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
        if (weight <= 0 || sampleCount == 0)
            return;
        var last = sampleCount - 1;
        var sampleTime = length > 0 ? Math.Clamp(time / length, 0, 1) * last : 0;
        var first = Math.Min((int)sampleTime, last);
        var second = Math.Min(first + 1, last);
        var t = sampleTime - first;
        for (var i = 0; i < bones.Length; i++)
        {
            var bone = bones[i];
            var share = mask.IsEmpty ? weight : weight * mask[bone];
            if (share <= 0)
                continue;
            ref var target = ref pose[bone];
            var rotation = Blend(rotations[first * bones.Length + i], rotations[second * bones.Length + i], t);
            var position = positions[i] is { } moves ? Vector3.Lerp(moves[first], moves[second], t) : Vector3.Zero;
            var scale = scales[i] is { } sizes ? Vector3.Lerp(sizes[first], sizes[second], t) : Vector3.One;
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

    /// <summary>Returns one of the values of each bone in all samples; null for bones where it is always the given
    /// one.</summary>
    static Vector3[]?[] Changing(BonePose[][] samples, int bones, Func<BonePose, Vector3> value, Vector3 usual)
    {
        var changing = new Vector3[]?[bones];
        for (var i = 0; i < bones; i++)
            if (samples.Any(pose => value(pose[i]) != usual))
                changing[i] = [.. samples.Select(pose => value(pose[i]))];
        return changing;
    }

    static Quaternion Blend(Quaternion a, Quaternion b, float t)
    {
        var sign = Quaternion.Dot(a, b) < 0 ? -t : t;
        return Quaternion.Normalize(a * (1 - t) + b * sign);
    }
}
