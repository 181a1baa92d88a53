using System.Numerics;
using Engine.Entities;
using Engine.Rendering;
using Engine.Transforms;

namespace Engine.Animation;

/// <summary>A body with bones. Once a frame, what its animator plays becomes the places of its <see cref="BoneEntity"/>s and
/// the <see cref="SkinPose"/> of all meshes linked to it.</summary>
public struct SkinnedBody(Skeleton skeleton) : IComponent
{
    public Skeleton Skeleton = skeleton;
    internal BodyPose? Pose;

    /// <summary>Each body has its own, copies too.</summary>
    internal Entity Owner;
}

/// <summary>The entities that stand for a body's bones, in the order of its skeleton; null where nobody asks for one.</summary>
public struct BoneEntity(Entity value) : IBufferElement
{
    public Entity Value = value;
}

/// <summary>Each frame, as soon as it is known where bodies stand: poses them. One with a <see cref="Posture"/> leans, looks and
/// stands by it.</summary>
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
                (body.Owner, body.Pose) = (row.Entity, NewPose(row.Entity, body.Skeleton));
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
            var place = new LocalToWorld(model[i]);
            World.Get<LocalTransform>(bones[i].Value) = new LocalTransform(place.Position, place.Rotation);
        }
    }
}
