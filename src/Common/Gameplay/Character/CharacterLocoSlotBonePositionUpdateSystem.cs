using Engine.Animation;

namespace Pexa.Common.Gameplay.Character;

/// <summary>Each frame: what hangs on a bone of a hero's body goes where the bone went.</summary>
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
            foreach (ref readonly var slot in row.Buffer<ViewLocoSlot>())
                if (slot.UseBoneTransform && (uint)slot.Bone < (uint)bones.Length)
                    Follow(slot, bones[(int)slot.Bone].Entity);
        }
    }

    void Follow(in ViewLocoSlot slot, Entity bone)
    {
        if (
            !World.Has<LocalToWorld>(bone)
            || !World.Has<LocalTransform>(slot.Value)
            || World.Has<Disabled>(slot.Value)
            || !World.TryGet(slot.Value, out Parent parent)
            || !World.Exists(parent.Value)
        )
            return;

        // The offset is along the world's axes, however the bone is turned.
        var at = World.WorldTransform(bone);
        var above = World.WorldTransform(parent.Value);
        ref var place = ref World.Get<LocalTransform>(slot.Value);
        place.Position = above.InverseTransformPoint(at.Position + slot.OffsetFromBonePos);
        place.Rotation = Quaternion.Inverse(above.Rotation) * (at.Rotation * slot.OffsetFromBoneRot);
    }
}
