using Engine.Entities;

namespace Engine.Animation;

/// <summary>Advances the animators that are part of the simulation, once per tick.</summary>
[InGroup<PredictedGroup>]
[After<PredictedFixedStepGroup>]
public sealed class PredictedAnimationGroup : SystemGroup;

/// <summary>Advances all other animators, once per frame.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<TransformGroup>]
public sealed class MainAnimationGroup : SystemGroup;

/// <summary>Marks an animator that advances with the ticks, and that prediction can set back to an earlier
/// one.</summary>
public struct PredictedAnimator : IComponent;

[InGroup<PredictedAnimationGroup>]
public sealed class PredictedAnimatorSystem : SystemBase
{
    Query query = null!;

    protected override void OnCreate() => query = Query().All<PredictedAnimator, AnimatorLayer, Simulate>();

    protected override void OnUpdate() => AnimatorSteps.Run(query, DeltaTime);
}

[InGroup<MainAnimationGroup>]
public sealed class MainAnimatorSystem : SystemBase
{
    Query query = null!;

    protected override void OnCreate() => query = Query().All<AnimatorLayer>().Absent<PredictedAnimator>();

    protected override void OnUpdate() => AnimatorSteps.Run(query, DeltaTime);
}

static class AnimatorSteps
{
    public static void Run(Query query, float delta)
    {
        foreach (var row in query)
            Animator.Step(
                row.Buffer<AnimatorLayer>(),
                row.Buffer<AnimatorParameter>(),
                row.Buffer<PlayedClip>(),
                delta,
                row.Has<ClipOverrides>() && row.IsEnabled<ClipOverrides>() ? row.Get<ClipOverrides>() : default
            );
    }
}
