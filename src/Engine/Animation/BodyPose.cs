using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Rendering;

namespace Engine.Animation;

/// <summary>What the world does to a body, on top of what its clips do.</summary>
public struct Posture() : IComponent
{
    /// <summary>Degrees, about the feet: forward, and to the left side.</summary>
    public Vector2 Lean;

    /// <summary>Degrees by which the head looks away from the chest: up, and to the right.</summary>
    public Vector2 Look;

    /// <summary>The ground's normal, seen from the body. The feet stand on it.</summary>
    public Vector3 Ground = Vector3.UnitY;
}

/// <summary>The bones of one body as they are drawn: what its animator plays, without any jump, and its posture. All that it
/// needs it holds from the start.</summary>
public sealed class BodyPose(Skeleton skeleton)
{
    /// <summary>Seconds in which what would have been a jump is made up for.</summary>
    const float SmoothingTime = 0.12f;

    /// <summary>Share of the pose that may come from other clips than in the last frame before it counts as a jump.</summary>
    const float Jump = 0.4f;

    const float FlatGround = 0.9995f;

    readonly BonePose[] pose = new BonePose[skeleton.Count],
        shown = new BonePose[skeleton.Count],
        gap = new BonePose[skeleton.Count];
    readonly PlayedClip[] before = new PlayedClip[24];
    readonly int head = skeleton.IndexOf("Head"),
        chest = skeleton.IndexOf("Chest"),
        hips = skeleton.IndexOf("Hips"),
        left = skeleton.IndexOf("FootL"),
        right = skeleton.IndexOf("FootR");
    readonly Eyes eyes = new(skeleton);
    readonly SwingingChain[] chains = SwingingChain.Of(skeleton);
    int beforeCount;
    float smoothing;

    public Skeleton Skeleton => skeleton;

    /// <summary>The bones, seen from the body.</summary>
    public Matrix4x4[] Bones { get; } = new Matrix4x4[skeleton.Count];

    /// <summary>What moves the vertices of the body's mesh.</summary>
    public Matrix4x4[] Skin { get; } = new Matrix4x4[skeleton.Count];

    public void Update(ReadOnlySpan<PlayedClip> played, AnimatorController controller, in Posture posture, float delta)
    {
        Animator.Pose(played, controller, pose);
        Smooth(played, delta);
        eyes.Live(pose, delta);
        Finish(posture);
    }

    /// <summary>How many bones of a skeleton swing.</summary>
    public static int SwingingBones(Skeleton skeleton) => SwingingChain.Of(skeleton).Length * SwingingChain.Length;

    /// <summary>Lets hair, capes and tails follow the body through the world.</summary>
    public void Swing(in Matrix4x4 root, float delta, in Swinging how, ReadOnlySpan<RoundObstacle> obstacles = default)
    {
        foreach (var chain in chains)
            chain.Update(Bones, root, delta, how, obstacles);
        if (chains.Length > 0)
            skeleton.Skin(Bones, Skin);
    }

    /// <summary>Where a vertex of the body's mesh is in this pose, seen from the body.</summary>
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

    /// <summary>For a body without an animator.</summary>
    public void Rest(in Posture posture)
    {
        pose.AsSpan().Fill(BonePose.Identity);
        Finish(posture);
    }

    void Finish(in Posture posture)
    {
        Stand(posture);
        skeleton.Place(pose, Matrix4x4.Identity, Bones);
        skeleton.Skin(Bones, Skin);
    }

    /// <summary>Where the clips change too fast to be followed, the difference to what was shown last is kept and fades
    /// away.</summary>
    void Smooth(ReadOnlySpan<PlayedClip> played, float delta)
    {
        if (beforeCount > 0 && News(played) > Jump)
        {
            smoothing = 1;
            for (var i = 0; i < pose.Length; i++)
                gap[i] = new BonePose(
                    shown[i].Position - pose[i].Position,
                    shown[i].Rotation * Quaternion.Conjugate(pose[i].Rotation),
                    shown[i].Scale - pose[i].Scale
                );
        }
        beforeCount = Math.Min(played.Length, before.Length);
        played[..beforeCount].CopyTo(before);
        if (smoothing > 0)
        {
            smoothing = Math.Max(0, smoothing - delta / SmoothingTime);
            var left = smoothing * smoothing * (3 - 2 * smoothing);
            for (var i = 0; i < pose.Length; i++)
            {
                pose[i].Position += gap[i].Position * left;
                pose[i].Rotation = Rotations.Slerp(Quaternion.Identity, gap[i].Rotation, left) * pose[i].Rotation;
                pose[i].Scale += gap[i].Scale * left;
            }
        }
        pose.CopyTo(shown, 0);
    }

    /// <summary>How much of the pose comes from elsewhere than in the last frame.</summary>
    float News(ReadOnlySpan<PlayedClip> played)
    {
        var news = 0f;
        foreach (ref readonly var clip in played)
        {
            if (clip.LayerIndex != 0)
                continue;
            var known = 0f;
            for (var i = 0; i < beforeCount; i++)
                if (
                    before[i].Clip == clip.Clip
                    && before[i].MotionId == clip.MotionId
                    && (clip.Clip.Loop || clip.Time > before[i].Time - 0.05f)
                )
                    known += before[i].Weight;
            news += Math.Max(0, clip.Weight - known);
        }
        return news;
    }

    void Stand(in Posture posture)
    {
        if (posture.Lean != Vector2.Zero)
            pose[0].Rotation = ClipRecipe.Angles(new Vector3(posture.Lean.X, 0, posture.Lean.Y)) * pose[0].Rotation;
        if (posture.Look != Vector2.Zero && head >= 0)
        {
            // The chest goes a third of the way.
            pose[chest].Rotation =
                ClipRecipe.Angles(new Vector3(-posture.Look.X, posture.Look.Y, 0) * 0.3f) * pose[chest].Rotation;
            pose[head].Rotation =
                ClipRecipe.Angles(new Vector3(-posture.Look.X, posture.Look.Y, 0) * 0.7f) * pose[head].Rotation;
        }
        if (posture.Ground.Y < FlatGround && posture.Ground.Y > 0.3f && left >= 0)
            Plant(posture.Ground);
    }

    /// <summary>The lower foot pulls the hips down, the other one bends its knee.</summary>
    void Plant(Vector3 ground)
    {
        var (a, b) = (Foot(left), Foot(right));
        var (rise, fall) = (Height(a.at), Height(b.at));
        pose[hips].Position.Y += Math.Min(0, Math.Min(rise, fall)) / skeleton.Stride;
        Place(left, a.at, a.sole, rise);
        Place(right, b.at, b.sole, fall);

        (Vector3 at, Quaternion sole) Foot(int foot)
        {
            var (at, turn) = skeleton.FrameOf(pose, foot);
            return (at, turn * pose[foot].Rotation);
        }

        float Height(Vector3 at) => Math.Clamp(-(ground.X * at.X + ground.Z * at.Z) / ground.Y, -0.35f, 0.35f);

        void Place(int foot, Vector3 at, Quaternion sole, float height)
        {
            // What is lifted off the ground turns back to how the clip has it.
            var touches = Math.Clamp(1 - (at.Y - skeleton.RestWorld[foot].M42) / 0.15f, 0, 1);
            var tilt = Rotations.Slerp(
                Quaternion.Identity,
                Quaternion.Normalize(new Quaternion(Vector3.Cross(Vector3.UnitY, ground), 1 + ground.Y)),
                touches
            );
            skeleton.PlaceFoot(pose, foot, at + new Vector3(0, height, 0), tilt * sole);
        }
    }
}
