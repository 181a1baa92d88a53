using Engine.Animation;
using Engine.Maths;
using Engine.Rendering;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>
/// What a square picture of a model shows: the centre of the view, and its height in metres. The frames of heroes
/// follow their pose, so that the edge of a picture cuts off no wing, horn or raised arm.
/// </summary>
sealed record PictureFrame(Vector3 Center, float Height)
{
    public const float FieldOfView = 18;

    /// <summary>Share of an upper half's picture that is visible on a card: the sides are cut off.</summary>
    const float ShownWidth = 0.84f;

    /// <summary>Share of an upper half's picture that is visible on a card: the lower edge is covered.</summary>
    const float ShownHeight = 0.92f;

    /// <summary>Share of the picture that is left free above the head, if only the upper half is shown.</summary>
    const float Headroom = 0.1f;

    /// <summary>Distance between the camera and the centre.</summary>
    public float Distance => Height / 2 / MathF.Tan(FieldOfView / 2 * Euler.ToRadians);

    /// <summary>
    /// Frames the whole hero. At rest, their height takes up a fixed share of the picture; a wide or high pose is
    /// seen from further away.
    /// </summary>
    public static PictureFrame OfBody(Mesh mesh, BodyPose pose, in Matrix4x4 transform)
    {
        var modelHeight = mesh.Bounds.Max.Y;
        var usual = new PictureFrame(new(0, modelHeight * 0.52f, 0), modelHeight * 1.2f);
        var (min, max) = usual.Extent(mesh, pose, transform, lowest: float.MinValue);
        var size = (max - min) * 1.04f;
        var height = MathF.Max(usual.Height, MathF.Max(size.X, size.Y));
        return new(
            new(NearestCenter(0, min.X, max.X, height), NearestCenter(usual.Center.Y, min.Y, max.Y, height), 0),
            height
        );
    }

    /// <summary>
    /// Frames the hero from the waist up, or from further away if that is needed to show their full width.
    /// </summary>
    public static PictureFrame OfUpperHalf(Mesh mesh, BodyPose pose, in Matrix4x4 transform)
    {
        var modelHeight = mesh.Bounds.Max.Y;
        var frame = FrameFromTop(0, modelHeight * 0.78f);
        while (true)
        {
            var lowest = frame.Center.Y + frame.Height * (0.5f - ShownHeight);
            var (min, max) = frame.Extent(mesh, pose, transform, lowest);
            var needed = (max.X - min.X) / ShownWidth;
            // A view from further away shows more of the arms, which may need more width again.
            if (needed <= frame.Height * 1.001f)
                return FrameFromTop(NearestCenter(0, min.X, max.X, frame.Height * ShownWidth), frame.Height);
            frame = FrameFromTop(0, needed);
        }

        PictureFrame FrameFromTop(float x, float height) =>
            new(new(x, modelHeight + height * (Headroom - 0.5f), 0), height);
    }

    /// <summary>
    /// Returns the middle of a stretch that has the given length and contains both ends. It is as close to the wanted
    /// middle as possible.
    /// </summary>
    static float NearestCenter(float wanted, float from, float to, float length) =>
        Math.Clamp(wanted, Math.Min(to - length / 2, from + length / 2), Math.Max(to - length / 2, from + length / 2));

    /// <summary>
    /// Returns the area that the posed mesh covers above a height, as the camera sees it: nearer parts look larger.
    /// </summary>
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
