using Engine.Animation;

namespace Pexa.Common.Animation.Systems;

/// <summary>Applies the parameter requests of each character, in their order, to all animators that are linked to the
/// character.</summary>
public abstract class ApplyParametersSystem : SystemBase
{
    Query _animated = null!;

    protected override void OnCreate() =>
        _animated = Query().All<AnimationParameterBufferLink, AnimatorParameter, Simulate>();

    protected override void OnUpdate()
    {
        foreach (var row in _animated)
        {
            var layers = row.Buffer<AnimatorLayer>();
            var parameters = row.Buffer<AnimatorParameter>();
            if (layers.IsEmpty)
                continue;
            var character = row.Get<AnimationParameterBufferLink>().Value;
            var controller = layers[0].Controller;
            if (row.Has<AnimatedPickupVisual>())
                Apply(World.TryBuffer<SetPickupAnimationParameter>(character), controller, parameters);
            else
                Apply(World.TryBuffer<SetAnimationParameter>(character), controller, parameters);
        }
    }

    static void Apply<T>(
        DynamicBuffer<T> requests,
        AnimatorController controller,
        DynamicBuffer<AnimatorParameter> parameters
    )
        where T : struct, ISetAnimationParameter
    {
        foreach (ref readonly var request in requests.Span)
            parameters.SetValue(controller, request.Param.Hash, request.IsTrigger ? true : request.Value);
    }
}

/// <summary>Runs in each tick.</summary>
[InGroup<PredictedGroup>]
[After<PredictedFixedStepGroup>]
[Before<PredictedAnimationGroup>]
public sealed class ApplyAnimationParameterFromProxySystem : ApplyParametersSystem;

/// <summary>Runs once a frame, for requests that were made after the ticks.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<MainAnimationGroup>]
public sealed class NonPredictedApplyAnimationParameterFromProxySystem : ApplyParametersSystem;

/// <summary>Removes the parameter requests that have been applied.</summary>
public abstract class CleanUpParametersSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate() =>
        _characters = Query().All<SetAnimationParameter, SetPickupAnimationParameter, Simulate>();

    protected override void OnUpdate()
    {
        foreach (var row in _characters)
        {
            row.Buffer<SetAnimationParameter>().Clear();
            row.Buffer<SetPickupAnimationParameter>().Clear();
        }
    }
}

[InGroup<PredictedGroup>]
[After<ApplyAnimationParameterFromProxySystem>]
public sealed class CleanUpAnimationParameterProxySystem : CleanUpParametersSystem;

/// <summary>Runs before the animators: what is requested once they have been updated counts in the next frame.</summary>
[InGroup<SimulationGroup>]
[After<NonPredictedApplyAnimationParameterFromProxySystem>]
[Before<MainAnimationGroup>]
public sealed class NonPredictedCleanUpAnimationParameterProxySystem : CleanUpParametersSystem;
