using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Rendering;

namespace Engine.Animation;

/// <summary>How a body adapts to the world, in addition to what its clips do.</summary>
public struct Posture() : IComponent
{
    /// <summary>Lean of the body around its feet, in degrees: forward, and to the left.</summary>
    public Vector2 Lean;

    /// <summary>Turn of the head relative to the chest, in degrees: up, and to the right.</summary>
    public Vector2 Look;

    /// <summary>Normal of the ground, relative to the body. The feet are placed on that ground.</summary>
    public Vector3 Ground = Vector3.UnitY;
}

/// <summary>The bones of a body as they are drawn. They combine the animator's pose, smoothed where it would jump, and
/// the posture. Updating allocates no memory.</summary>
public sealed class BodyPose(Skeleton skeleton)
{
    /// <summary>Seconds over which a jump of the pose is smoothed.</summary>
    const float SmoothingTime = 0.12f;

    /// <summary>If more than this share of the pose comes from clips that were not playing in the last frame, the pose
    /// has jumped.</summary>
    const float JumpThreshold = 0.4f;

    const float FlatGround = 0.9995f;

    readonly BonePose[] pose = new BonePose[skeleton.Count],
        shown = new BonePose[skeleton.Count],
        offsets = new BonePose[skeleton.Count];
    readonly PlayedClip[] lastPlayed = new PlayedClip[24];
    readonly int head = skeleton.IndexOf("Head"),
        chest = skeleton.IndexOf("Chest"),
        hips = skeleton.IndexOf("Hips"),
        left = skeleton.IndexOf("FootL"),
        right = skeleton.IndexOf("FootR");
    readonly Eyes eyes = new(skeleton);
    readonly SwingingChain[] chains = SwingingChain.Of(skeleton);
    int lastPlayedCount;
    float smoothing;

    public Skeleton Skeleton => skeleton;

    /// <summary>The transforms of the bones, relative to the body.</summary>
    public Matrix4x4[] Bones { get; } = new Matrix4x4[skeleton.Count];

    /// <summary>The matrices that move the vertices of the body's mesh.</summary>
    public Matrix4x4[] Skin { get; } = new Matrix4x4[skeleton.Count];

    public void Update(ReadOnlySpan<PlayedClip> played, AnimatorController controller, in Posture posture, float delta)
    {
        Animator.Pose(played, controller, pose);
        Smooth(played, delta);
        eyes.Update(pose, delta);
        Finish(posture);
    }

    /// <summary>The number of bones in a skeleton that swing, such as those of hair.</summary>
    public static int SwingingBones(Skeleton skeleton) => SwingingChain.Of(skeleton).Length * SwingingChain.Length;

    /// <summary>Lets hair, capes and tails swing as the body moves through the world.</summary>
    public void Swing(in Matrix4x4 root, float delta, in Swinging how, ReadOnlySpan<RoundObstacle> obstacles = default)
    {
        foreach (var chain in chains)
            chain.Update(Bones, root, delta, how, obstacles);
        if (chains.Length > 0)
            skeleton.Skin(Bones, Skin);
    }

    /// <summary>The position of a vertex of the body's mesh in this pose, relative to the body.</summary>
    public Vector3 PositionOf(in Vertex vertex)
    {
        var position = Vector3.Zero;
        for (var shift = 0; shift < 32; shift += 8)
        {
            var weight = (vertex.Weights >> shift & 255) / 255f;
            if (weight > 0)
                position += Vector3.Transform(vertex.Position, Skin[vertex.Bones >> shift & 255]) * weight;
        }
        return position;
    }

    /// <summary>Shows the rest pose, for a body without an animator.</summary>
    public void Rest(in Posture posture)
    {
        pose.AsSpan().Fill(BonePose.Identity);
        Finish(posture);
    }

    void Finish(in Posture posture)
    {
        ApplyPosture(posture);
        skeleton.Place(pose, Matrix4x4.Identity, Bones);
        skeleton.Skin(Bones, Skin);
    }

    /// <summary>Smooths jumps of the pose: the difference from the last shown pose is kept, and fades out.</summary>
    void Smooth(ReadOnlySpan<PlayedClip> played, float delta)
    {
        if (lastPlayedCount > 0 && ShareOfNewClips(played) > JumpThreshold)
        {
            smoothing = 1;
            for (var i = 0; i < pose.Length; i++)
                offsets[i] = new BonePose(
                    shown[i].Position - pose[i].Position,
                    shown[i].Rotation * Quaternion.Conjugate(pose[i].Rotation),
                    shown[i].Scale - pose[i].Scale
                );
        }
        lastPlayedCount = Math.Min(played.Length, lastPlayed.Length);
        played[..lastPlayedCount].CopyTo(lastPlayed);
        if (smoothing > 0)
        {
            smoothing = Math.Max(0, smoothing - delta / SmoothingTime);
            var remaining = smoothing * smoothing * (3 - 2 * smoothing);
            for (var i = 0; i < pose.Length; i++)
            {
                pose[i].Position += offsets[i].Position * remaining;
                pose[i].Rotation =
                    Rotations.Slerp(Quaternion.Identity, offsets[i].Rotation, remaining) * pose[i].Rotation;
                pose[i].Scale += offsets[i].Scale * remaining;
            }
        }
        pose.CopyTo(shown, 0);
    }

    /// <summary>The share of the pose that comes from clips which were not playing in the last frame.</summary>
    float ShareOfNewClips(ReadOnlySpan<PlayedClip> played)
    {
        var newShare = 0f;
        foreach (ref readonly var clip in played)
        {
            if (clip.LayerIndex != 0)
                continue;
            var oldWeight = 0f;
            for (var i = 0; i < lastPlayedCount; i++)
                if (
                    lastPlayed[i].Clip == clip.Clip
                    && lastPlayed[i].MotionId == clip.MotionId
                    && (clip.Clip.Loop || clip.Time > lastPlayed[i].Time - 0.05f)
                )
                    oldWeight += lastPlayed[i].Weight;
            newShare += Math.Max(0, clip.Weight - oldWeight);
        }
        return newShare;
    }

    void ApplyPosture(in Posture posture)
    {
        if (posture.Lean != Vector2.Zero)
            pose[0].Rotation = ClipRecipe.Angles(new Vector3(posture.Lean.X, 0, posture.Lean.Y)) * pose[0].Rotation;
        if (posture.Look != Vector2.Zero && head >= 0)
        {
            // The chest takes over a third of the turn.
            pose[chest].Rotation =
                ClipRecipe.Angles(new Vector3(-posture.Look.X, posture.Look.Y, 0) * 0.3f) * pose[chest].Rotation;
            pose[head].Rotation =
                ClipRecipe.Angles(new Vector3(-posture.Look.X, posture.Look.Y, 0) * 0.7f) * pose[head].Rotation;
        }
        if (posture.Ground.Y < FlatGround && posture.Ground.Y > 0.3f && left >= 0)
            PlaceFeet(posture.Ground);
    }

    /// <summary>Places both feet on sloping ground. The hips sink until the lower foot reaches it, and the other leg
    /// bends its knee.</summary>
    void PlaceFeet(Vector3 ground)
    {
        var leftFoot = FootAt(left);
        var rightFoot = FootAt(right);
        var leftHeight = GroundHeight(leftFoot.position);
        var rightHeight = GroundHeight(rightFoot.position);
        pose[hips].Position.Y += Math.Min(0, Math.Min(leftHeight, rightHeight)) / skeleton.Stride;
        PlaceFoot(left, leftFoot.position, leftFoot.sole, leftHeight);
        PlaceFoot(right, rightFoot.position, rightFoot.sole, rightHeight);

        (Vector3 position, Quaternion sole) FootAt(int foot)
        {
            var (position, rotation) = skeleton.FrameOf(pose, foot);
            return (position, rotation * pose[foot].Rotation);
        }

        float GroundHeight(Vector3 position) =>
            Math.Clamp(-(ground.X * position.X + ground.Z * position.Z) / ground.Y, -0.35f, 0.35f);

        void PlaceFoot(int foot, Vector3 position, Quaternion sole, float height)
        {
            // The higher a foot is lifted, the less it is tilted to the ground.
            var touches = Math.Clamp(1 - (position.Y - skeleton.RestWorld[foot].M42) / 0.15f, 0, 1);
            var tilt = Rotations.Slerp(
                Quaternion.Identity,
                Quaternion.Normalize(new Quaternion(Vector3.Cross(Vector3.UnitY, ground), 1 + ground.Y)),
                touches
            );
            skeleton.PlaceFoot(pose, foot, position + new Vector3(0, height, 0), tilt * sole);
        }
    }
}
