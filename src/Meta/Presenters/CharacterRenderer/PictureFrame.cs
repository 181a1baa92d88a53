using Engine.Animation;
using Engine.Maths;
using Engine.Rendering;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>What a square picture of a model shows: its middle, and its height in metres. The frames of heroes follow the pose,
/// so that the edge of a picture cuts no wing, horn or raised arm.</summary>
sealed record PictureFrame(Vector3 Center, float Height)
{
    public const float FieldOfView = 18;

    /// <summary>Cards show this share of the width of a hero's upper half, and hide what lies below that share of its height.</summary>
    const float ShownWidth = 0.84f,
        ShownHeight = 0.92f;

    /// <summary>Share of the picture that is left free above an upper half.</summary>
    const float Headroom = 0.1f;

    /// <summary>How far the camera stands from the middle.</summary>
    public float Distance => Height / 2 / MathF.Tan(FieldOfView / 2 * Euler.ToRadians);

    /// <summary>The whole hero. At rest, heroes keep their proportions to each other; a wide or a high pose is seen from further away.</summary>
    public static PictureFrame OfBody(Mesh mesh, BodyPose pose, in Matrix4x4 transform)
    {
        var tall = mesh.Bounds.Max.Y;
        var usual = new PictureFrame(new(0, tall * 0.52f, 0), tall * 1.2f);
        var (min, max) = usual.Extent(mesh, pose, transform, lowest: float.MinValue);
        var size = (max - min) * 1.04f;
        var height = MathF.Max(usual.Height, MathF.Max(size.X, size.Y));
        return new(new(Within(0, min.X, max.X, height), Within(usual.Center.Y, min.Y, max.Y, height), 0), height);
    }

    /// <summary>From the waist up, or from further away if that is needed to show the hero's full width.</summary>
    public static PictureFrame OfUpperHalf(Mesh mesh, BodyPose pose, in Matrix4x4 transform)
    {
        var tall = mesh.Bounds.Max.Y;
        var frame = Below(0, tall * 0.78f);
        while (true)
        {
            var lowest = frame.Center.Y + frame.Height * (0.5f - ShownHeight);
            var (min, max) = frame.Extent(mesh, pose, transform, lowest);
            var needed = (max.X - min.X) / ShownWidth;
            // Whoever steps back sees more of the arms, which may need more room again.
            if (needed <= frame.Height * 1.001f)
                return Below(Within(0, min.X, max.X, frame.Height * ShownWidth), frame.Height);
            frame = Below(0, needed);
        }

        PictureFrame Below(float x, float height) => new(new(x, tall + height * (Headroom - 0.5f), 0), height);
    }

    /// <summary>The middle of a stretch of that length which holds both ends, and is as near to the wanted one as it can be.</summary>
    static float Within(float wanted, float from, float to, float length) =>
        Math.Clamp(wanted, Math.Min(to - length / 2, from + length / 2), Math.Max(to - length / 2, from + length / 2));

    /// <summary>What the posed mesh covers above a height, as the camera sees it: what is nearer looks larger.</summary>
    (Vector2 Min, Vector2 Max) Extent(Mesh mesh, BodyPose pose, in Matrix4x4 transform, float lowest)
    {
        var middle = new Vector2(Center.X, Center.Y);
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        foreach (ref readonly var vertex in mesh.Vertices.AsSpan())
        {
            var point = Vector3.Transform(pose.PositionOf(vertex), transform);
            var seen = middle + (new Vector2(point.X, point.Y) - middle) * Distance / (Distance - point.Z);
            if (seen.Y < lowest)
                continue;
            min = Vector2.Min(min, seen);
            max = Vector2.Max(max, seen);
        }
        return (min, max);
    }
}
