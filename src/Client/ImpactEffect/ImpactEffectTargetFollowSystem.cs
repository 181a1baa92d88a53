using Pexa.Common.Enums;
using Pexa.Common.ImpactEffects;

namespace Pexa.Client.ImpactEffects;

/// <summary>Moves effects along with their target, or with one of its bones.</summary>
[InGroup<PresentationGroup>(First = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class ImpactEffectTargetFollowSystem : SystemBase
{
    protected override void OnUpdate()
    {
        foreach (var row in World.Query<ImpactEffectFollowTarget, ImpactEffectVisualLink>())
        {
            ref readonly var follow = ref row.Get<ImpactEffectFollowTarget>();
            var target = follow.UseBone
                ? GetTargetBoneEntity(follow.Target, (PexaHumanBodyBones)follow.Bone)
                : follow.Target;
            if (
                row.Get<ImpactEffectVisualLink>().Visual is not { IsDestroyed: false } visual
                || !World.TryGet(target, out LocalToWorld transform)
            )
                continue;
            visual.Object.World = visual.Object.World with
            {
                Position = Vector3.Transform(follow.PositionOffset, transform.Value),
                Rotation = transform.Rotation * follow.RotationOffset,
            };
        }
    }

    Entity GetTargetBoneEntity(Entity target, PexaHumanBodyBones bone)
    {
        if (
            !World.TryGet(target, out GradeLink link)
            || World.TryBuffer<BoneElement>(link.Grade) is not { Exists: true } bones
        )
            return target;
        var found = ItemViewExtensions.GetBoneEntity(bone, bones);
        return found.IsNull ? target : found;
    }
}
