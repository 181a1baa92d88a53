using System.Numerics;
using Engine.Maths;

namespace Engine.Animation;

/// <summary>Bends the arms and legs of a pose so that hands and feet reach given positions.</summary>
public static class Limbs
{
    /// <summary>The direction in which the left elbow and the left knee point in the rest pose.</summary>
    static readonly Vector3 Elbow = new(-0.25f, -0.1f, -1),
        Knee = new(-0.18f, 0, 1);

    /// <summary>The bones of the limb that ends in a hand or foot, from the upper to the last.</summary>
    public static int[] LimbTo(this Skeleton skeleton, int end)
    {
        var lower = skeleton.Bones[end].Parent;
        return [skeleton.Bones[lower].Parent, lower, end];
    }

    /// <summary>Returns where a bone starts, and the rotation of its parent, relative to the body.</summary>
    public static (Vector3 start, Quaternion turn) FrameOf(
        this Skeleton skeleton,
        ReadOnlySpan<BonePose> pose,
        int bone
    )
    {
        var parent = skeleton.Bones[bone].Parent;
        if (parent < 0)
            return (Vector3.Zero, Quaternion.Identity);
        var (parentStart, turn) = skeleton.FrameOf(pose, parent);
        var offset = skeleton.Bones[bone].Rest.Position + pose[bone].Position * skeleton.Stride;
        if (parent == 0)
            return (parentStart + offset, turn);
        turn *= pose[parent].Rotation;
        return (parentStart + Vector3.Transform(offset * pose[parent].Scale, turn), turn);
    }

    /// <summary>Bends a leg so that the ankle reaches a position.</summary>
    /// <param name="ankle">Where the ankle goes, relative to the root.</param>
    /// <param name="sole">The rotation of the foot, relative to the root.</param>
    /// <param name="swing">How many degrees the knee points further outwards.</param>
    public static void PlaceFoot(
        this Skeleton skeleton,
        Span<BonePose> pose,
        int foot,
        Vector3 ankle,
        Quaternion sole,
        float swing = 0
    )
    {
        var leg = LimbOf(skeleton, pose, foot, Knee, out var upper, out var lower);
        var (start, turn) = skeleton.FrameOf(pose, upper);
        var direction = Vector3.Transform(ankle - start, Quaternion.Inverse(turn));
        var end = Bend(
            pose,
            upper,
            lower,
            leg,
            direction,
            Swing(leg.Hinge, direction, IsRight(skeleton, foot) ? swing : -swing)
        );
        pose[foot].Rotation = Quaternion.Inverse(turn * end) * sole;
    }

    /// <summary>Bends an arm so that the hand reaches a position.</summary>
    /// <param name="reach">Position of the hand relative to the shoulder, in the space of the chest, in lengths of the
    /// arm.</param>
    /// <param name="aim">The direction in which the held item points, in the space of the chest.</param>
    /// <param name="swing">How many degrees the elbow points further outwards.</param>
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
        var direction = reach * arm.Length;
        var end = Bend(
            pose,
            upper,
            lower,
            arm,
            direction,
            Swing(arm.HingeFor(direction), direction, IsRight(skeleton, hand) ? -swing : swing)
        );
        if (aim is not { } aimDirection)
            return;
        var rest = skeleton.Bones[hand].Rest.Position;
        var grip =
            Rotations.Look(aimDirection, Vector3.Transform(rest, end))
            * Quaternion.Inverse(Rotations.Look(Vector3.UnitZ, rest));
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

    static Vector3 Swing(Vector3 hinge, Vector3 direction, float degrees) =>
        degrees == 0 || direction.LengthSquared() < 1e-9f
            ? hinge
            : Vector3.Transform(hinge, Rotations.About(Vector3.Normalize(direction), degrees * Euler.ToRadians));

    static Quaternion Bend(
        Span<BonePose> pose,
        int upper,
        int lower,
        in TwoBones limb,
        Vector3 direction,
        Vector3 hinge
    )
    {
        var (first, second) = limb.Reach(direction, hinge);
        pose[upper].Rotation = first;
        pose[lower].Rotation = Quaternion.Inverse(first) * second;
        return second;
    }
}
