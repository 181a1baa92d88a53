using Engine.Entities;

namespace Engine.Animation;

/// <summary>Once a tick: the animators that belong to the simulation move on.</summary>
[InGroup<PredictedGroup>]
[After<PredictedFixedStepGroup>]
public sealed class PredictedAnimationGroup : SystemGroup;

/// <summary>Once a frame: all other animators move on.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<TransformGroup>]
public sealed class MainAnimationGroup : SystemGroup;

/// <summary>On an entity whose animator steps with the ticks and can be put back to an earlier one.</summary>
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
