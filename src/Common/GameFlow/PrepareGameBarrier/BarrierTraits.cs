using Engine.Scenes.Authored;

namespace Pexa.Common.GameFlow.PrepareGameBarrier;

/// <summary>Makes an object part of the barrier that keeps players at the start until it opens.</summary>
sealed class BarrierTrait : SceneTrait<PrepareGameBarrierData>
{
    public override int Order => -10;

    protected override void Build(AuthoredObject target, PrepareGameBarrierData value)
    {
        // The object changes and disappears, so it must not be merged into the static scenery.
        target.Carries = true;
        target.Add(value);
        target.Add(new PrepareGameBarrierState());
        target.Add(new BarrierDissolveLerpValue());
        target.Add(new Simulate());
    }
}

/// <summary>Makes an object a pillar of the barrier. The value is the distance by which it moves when the barrier
/// opens.</summary>
sealed class PillarTrait : SceneTrait<Vector3>
{
    public override int Order => -10;

    protected override void Build(AuthoredObject target, Vector3 value)
    {
        target.Carries = true;
        var start = target.World.Get<LocalTransform>(target.Entity).Position;
        target.Add(
            new BarrierPillars
            {
                StartPosition = start,
                EndPosition = start + target.Transform.TransformDirection(value),
            }
        );
    }
}
