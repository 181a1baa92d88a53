using System.Numerics;
using Engine.Maths;

namespace Engine.Animation;

/// <summary>Bends the arms and legs of a pose to where hands and feet go.</summary>
public static class Limbs
{
    /// <summary>Where elbows and knees of the left side point at rest.</summary>
    static readonly Vector3 Elbow = new(-0.25f, -0.1f, -1),
        Knee = new(-0.18f, 0, 1);

    /// <summary>The two bones that carry a hand or foot, and itself.</summary>
    public static int[] LimbTo(this Skeleton skeleton, int end)
    {
        var lower = skeleton.Bones[end].Parent;
        return [skeleton.Bones[lower].Parent, lower, end];
    }

    /// <summary>Where a bone starts, and the turn of what it hangs on, under a root that stands still.</summary>
    public static (Vector3 start, Quaternion turn) FrameOf(
        this Skeleton skeleton,
        ReadOnlySpan<BonePose> pose,
        int bone
    )
    {
        var parent = skeleton.Bones[bone].Parent;
        if (parent < 0)
            return (Vector3.Zero, Quaternion.Identity);
        var (at, turn) = skeleton.FrameOf(pose, parent);
        var own = skeleton.Bones[bone].Rest.Position + pose[bone].Position * skeleton.Stride;
        if (parent == 0)
            return (at + own, turn);
        turn *= pose[parent].Rotation;
        return (at + Vector3.Transform(own * pose[parent].Scale, turn), turn);
    }

    /// <param name="at">Where the ankle goes, seen from the root.</param>
    /// <param name="sole">The turn of the foot, seen from the root.</param>
    /// <param name="swing">Degrees by which the knee points further outwards.</param>
    public static void PlaceFoot(
        this Skeleton skeleton,
        Span<BonePose> pose,
        int foot,
        Vector3 at,
        Quaternion sole,
        float swing = 0
    )
    {
        var leg = LimbOf(skeleton, pose, foot, Knee, out var upper, out var lower);
        var (start, turn) = skeleton.FrameOf(pose, upper);
        var way = Vector3.Transform(at - start, Quaternion.Inverse(turn));
        var end = Bend(pose, upper, lower, leg, way, Swing(leg.Hinge, way, IsRight(skeleton, foot) ? swing : -swing));
        pose[foot].Rotation = Quaternion.Inverse(turn * end) * sole;
    }

    /// <param name="reach">From the shoulder, seen from the chest, in lengths of the arm.</param>
    /// <param name="aim">Where what the hand holds points, seen from the chest.</param>
    /// <param name="swing">Degrees by which the elbow points further outwards.</param>
    public static void PlaceHand(
        this Skeleton skeleton,
        Span<BonePose> pose,
        int hand,
        Vector3 reach,
        Vector3? aim = null,
        float swing = 0
    )
    {
        if (reach.LengthSquared() < 1e-6f)
            return;
        var arm = LimbOf(skeleton, pose, hand, Elbow, out var upper, out var lower);
        var way = reach * arm.Length;
        var end = Bend(
            pose,
            upper,
            lower,
            arm,
            way,
            Swing(arm.HingeFor(way), way, IsRight(skeleton, hand) ? -swing : swing)
        );
        if (aim is not { } at)
            return;
        var rest = skeleton.Bones[hand].Rest.Position;
        var grip =
            Rotations.Look(at, Vector3.Transform(rest, end)) * Quaternion.Inverse(Rotations.Look(Vector3.UnitZ, rest));
        pose[hand].Rotation = Quaternion.Inverse(end) * grip * pose[hand].Rotation;
    }

    static bool IsRight(Skeleton skeleton, int bone) => skeleton.RestWorld[bone].M41 > 0;

    static TwoBones LimbOf(Skeleton skeleton, Span<BonePose> pose, int end, Vector3 hinge, out int upper, out int lower)
    {
        var bones = skeleton.Bones;
        lower = bones[end].Parent;
        upper = bones[lower].Parent;
        if (IsRight(skeleton, end))
            hinge.X = -hinge.X;
        return new TwoBones(
            bones[lower].Rest.Position * pose[upper].Scale,
            bones[end].Rest.Position * pose[lower].Scale,
            hinge
        );
    }

    static Vector3 Swing(Vector3 hinge, Vector3 way, float degrees) =>
        degrees == 0 || way.LengthSquared() < 1e-9f
            ? hinge
            : Vector3.Transform(hinge, Rotations.About(Vector3.Normalize(way), degrees * Euler.ToRadians));

    static Quaternion Bend(Span<BonePose> pose, int upper, int lower, in TwoBones limb, Vector3 way, Vector3 hinge)
    {
        var (first, second) = limb.Reach(way, hinge);
        pose[upper].Rotation = first;
        pose[lower].Rotation = Quaternion.Inverse(first) * second;
        return second;
    }
}
