/*
 * Runs between the animation group and the transform group, so the local transforms it writes are
 * in place when the transform group starts. OnUpdate finds the bones on the hero's GradeEntity,
 * and Follow converts the bone's world transform into the space of the attached object's parent.
 */
using Engine.Animation;

namespace Pexa.Common.Gameplay.Character;

/// <summary>Moves, in each frame, whatever is attached to a bone of a hero to where the bone is.</summary>
[InGroup<SimulationGroup>]
[After<MainAnimationGroup>]
[Before<TransformGroup>]
public sealed class CharacterLocoSlotBonePositionUpdateSystem : SystemBase
{
    Query _owners = null!;

    protected override void OnCreate() =>
        Require(_owners = Query().All<ViewLocoSlot, ActualSkinData>(), "a hero's body");

    protected override void OnUpdate()
    {
        foreach (var row in _owners)
        {
            var body = row.Get<ActualSkinData>().GradeEntity;
            if (!World.Has<BoneElement>(body))
                continue;
            var bones = World.Buffer<BoneElement>(body);
            // The casts to uint let one comparison reject both ends: a negative bone becomes a
            // huge number and fails just like one past the end.
            foreach (ref readonly var slot in row.Buffer<ViewLocoSlot>())
                if (slot.UseBoneTransform && (uint)slot.Bone < (uint)bones.Length)
                    Follow(slot, bones[(int)slot.Bone].Entity);
        }
    }

    void Follow(in ViewLocoSlot slot, Entity bone)
    {
        // The parent is needed because the result is stored relative to it; a slot that lacks any
        // of these keeps its transform.
        if (
            !World.Has<LocalToWorld>(bone)
            || !World.Has<LocalTransform>(slot.Value)
            || World.Has<Disabled>(slot.Value)
            || !World.TryGet(slot.Value, out Parent parent)
            || !World.Exists(parent.Value)
        )
            return;

        // The offset is along the world's axes, however the bone is turned.
        var boneTransform = World.WorldTransform(bone);
        var parentTransform = World.WorldTransform(parent.Value);
        ref var transform = ref World.Get<LocalTransform>(slot.Value);
        transform.Position = parentTransform.InverseTransformPoint(boneTransform.Position + slot.OffsetFromBonePos);
        // Unlike the position offset, this one turns with the bone, because it is multiplied on
        // the right.
        transform.Rotation =
            Quaternion.Inverse(parentTransform.Rotation) * (boneTransform.Rotation * slot.OffsetFromBoneRot);
    }
}
