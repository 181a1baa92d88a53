using Engine.Entities;
using Engine.Maths;
using Engine.Rendering;
using Engine.Transforms;

namespace Engine.Animation;

/// <summary>On an animated entity that is seen: its bones.</summary>
public struct PosedBody(BodyPose pose) : IComponent
{
    public BodyPose Pose = pose;
    public Posture Posture = new();
}

/// <summary>On an animated entity: an entity that follows one of its bones. It has the animated one as its parent.</summary>
public struct BoneFollower(Entity entity, int bone) : IBufferElement
{
    public Entity Entity = entity;
    public int Bone = bone;
}

/// <summary>Once a frame: turns what animators play into bones, for the mesh and for all that hangs on them.</summary>
[InGroup<SimulationGroup>]
[After<MainAnimationGroup>]
[Before<TransformGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class PoseSystem : SystemBase
{
    Query bodies = null!;

    protected override void OnCreate() => Require(bodies = Query().All<PosedBody, PlayedClip, AnimatorLayer>(), "an animated body");

    protected override void OnUpdate()
    {
        foreach (var row in bodies)
        {
            ref var body = ref row.Get<PosedBody>();
            body.Pose.Update(row.Buffer<PlayedClip>().Span, row.Buffer<AnimatorLayer>()[0].Controller, body.Posture, DeltaTime);
            if (row.Has<SkinPose>()) row.Get<SkinPose>().Bones = body.Pose.Skin;
            if (!row.Has<BoneFollower>()) continue;
            foreach (ref readonly var follower in row.Buffer<BoneFollower>().Span)
            {
                if (!World.Has<LocalTransform>(follower.Entity)) continue;
                ref readonly var bone = ref body.Pose.Bones[follower.Bone];
                var turn = new LocalToWorld(bone).Rotation;
                World.Get<LocalTransform>(follower.Entity) = new LocalTransform(bone.Translation, turn);
            }
        }
    }
}
