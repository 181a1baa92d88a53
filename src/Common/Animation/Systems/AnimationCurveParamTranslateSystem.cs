/*
 * For each playing clip, the curves are found by the clip's key, read at the layer's current time
 * and written into the parameters. This happens after the stored state and the requests have been
 * put in, so a curve overrides both, and before the animators run. Visuals of held items are left
 * out.
 */
using Engine.Animation;

namespace Pexa.Common.Animation.Systems;

/// <summary>Sets the animator parameters that the playing clips drive by their curves.</summary>
[InGroup<PredictedGroup>]
[After<UpdateOriginalAnimatorState>]
[After<ApplyAnimationParameterFromProxySystem>]
[Before<PredictedAnimationGroup>]
public sealed class AnimationCurveParamTranslateSystem : SystemBase
{
    Query _animated = null!;

    protected override void OnCreate()
    {
        Require<AnimationsUserCurveStorage>();
        _animated = Query()
            .All<PlayedClip, AnimatorLayer, AnimatorParameter>()
            .All<Simulate>()
            .Absent<AnimatedPickupVisual>();
    }

    protected override void OnUpdate()
    {
        ref readonly var curves = ref World.Singleton<AnimationsUserCurveStorage>();
        foreach (var row in _animated)
        {
            var layers = row.Buffer<AnimatorLayer>();
            var parameters = row.Buffer<AnimatorParameter>();
            foreach (ref readonly var played in row.Buffer<PlayedClip>().Span)
            {
                if (played.Weight == 0 || played.LayerWeight == 0)
                    continue;
                if (!curves.HasParamValue(AnimationsUserCurveStorage.KeyOf(played.Clip.Id), out var index))
                    continue;
                var length = played.Clip.Length;
                // Time counts in clip lengths: 2.25 with a length of 2 gives 4.5 % 2 = 0.5
                // seconds.
                var time = layers[played.LayerIndex].State.Source.Time * length % length;
                // Weights don't scale the values, so the last clip that drives a parameter decides
                // it.
                foreach (var curve in curves.GetParamValue(index))
                    parameters.SetValue(curve.Param.Hash, curve.Curve.Evaluate(time));
            }
        }
    }
}
