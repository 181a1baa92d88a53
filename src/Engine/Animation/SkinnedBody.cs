using System.Numerics;
using Engine.Entities;
using Engine.Rendering;
using Engine.Transforms;

namespace Engine.Animation;

/// <summary>A body with bones. In each frame the pose that its animator plays is written to its
/// <see cref="BoneEntity"/> list, and to the <see cref="SkinPose"/> of all meshes linked to it.</summary>
public struct SkinnedBody(Skeleton skeleton) : IComponent
{
    public Skeleton Skeleton = skeleton;
    internal BodyPose? Pose;

    /// <summary>The entity that <see cref="Pose"/> was made for. A copied entity notices by it that it needs a pose of
    /// its own.</summary>
    internal Entity Owner;
}

/// <summary>The entities that follow a body's bones, in the order of its skeleton; null for a bone that no entity
/// follows.</summary>
public struct BoneEntity(Entity value) : IBufferElement
{
    public Entity Value = value;
}

/// <summary>Poses all bodies in each frame, after their positions are known. If a body has
/// a <see cref="Posture"/>, it also leans and looks accordingly, and its feet are put on the ground.</summary>
[InGroup<TransformGroup>]
[After<AfterInterpolationSystemGroup>]
[Before<LocalToWorldSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class BodyPoseSystem : SystemBase
{
    static readonly Posture Upright = new();

    Query bodies = null!;

    protected override void OnCreate() =>
        Require(bodies = Query().All<SkinnedBody, LocalToWorld>(), "a body with bones");

    protected override void OnUpdate()
    {
        foreach (var row in bodies)
        {
            ref var body = ref row.Get<SkinnedBody>();
            if (body.Owner != row.Entity)
            {
                body.Owner = row.Entity;
                body.Pose = NewPose(row.Entity, body.Skeleton);
            }
            var pose = body.Pose!;
            var posture = row.Has<Posture>() ? row.Get<Posture>() : Upright;
            var animator = row.Has<AnimatorLayer>() ? row.Buffer<AnimatorLayer>() : default;
            if (animator.Length > 0)
                pose.Update(row.Buffer<PlayedClip>().Span, animator[0].Controller, posture, DeltaTime);
            else
                pose.Rest(posture);
            var root = Root(row);
            if (row.Has<Swinging>() && row.IsEnabled<Swinging>())
                pose.Swing(root, DeltaTime, row.Get<Swinging>());
            if (row.Has<BoneEntity>())
                PlaceBones(row.Buffer<BoneEntity>(), pose.Bones, root);
        }
    }

    BodyPose NewPose(Entity entity, Skeleton skeleton)
    {
        var pose = new BodyPose(skeleton);
        if (World.Has<SkinPose>(entity))
            World.Set(entity, new SkinPose(pose.Skin));
        foreach (var linked in World.TryBuffer<LinkedEntity>(entity))
            if (World.Has<SkinPose>(linked.Value))
                World.Set(linked.Value, new SkinPose(pose.Skin));
        return pose;
    }

    Matrix4x4 Root(Row row) => row.Has<Interpolation>() ? row.Get<LocalToWorld>().Value : World.WorldMatrix(row.Entity);

    void PlaceBones(DynamicBuffer<BoneEntity> bones, Matrix4x4[] model, in Matrix4x4 root)
    {
        for (var i = 0; i < bones.Length; i++)
        {
            if (!World.Exists(bones[i].Value))
                continue;
            World.Get<LocalToWorld>(bones[i].Value).Value = model[i] * root;
            var transform = new LocalToWorld(model[i]);
            World.Get<LocalTransform>(bones[i].Value) = new LocalTransform(transform.Position, transform.Rotation);
        }
    }
}
