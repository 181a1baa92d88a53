using Engine.Scenes.Authored;

namespace Pexa.Common.GameFlow.PrepareGameBarrier;

/// <summary>The object's shapes keep everyone at the start until the barrier has opened.</summary>
sealed class BarrierTrait : SceneTrait<PrepareGameBarrierData>
{
    public override int Order => -10;

    protected override void Build(AuthoredObject target, PrepareGameBarrierData value)
    {
        target.Carries = true; // it changes and goes: not for scenery that stays as it is
        target.Add(value);
        target.Add(new PrepareGameBarrierState());
        target.Add(new BarrierDissolveLerpValue());
        target.Add(new Simulate());
    }
}

/// <summary>Moves so far when the barrier opens.</summary>
sealed class PillarTrait : SceneTrait<Vector3>
{
    public override int Order => -10;

    protected override void Build(AuthoredObject target, Vector3 value)
    {
        target.Carries = true;
        var start = target.World.Get<LocalTransform>(target.Entity).Position;
        target.Add(
            new BarrierPillars { StartPosition = start, EndPosition = start + target.Place.TransformDirection(value) }
        );
    }
}
