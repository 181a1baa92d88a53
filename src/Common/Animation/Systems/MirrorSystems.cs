/*
 * The two systems enclose the animators of a tick: the first copies a character's proxies into the
 * linked animator, the second copies the outcome back. A replayed tick thus starts from what the
 * character holds and not from where the animator last stopped. Visuals of held items use the
 * pickup proxies, other entities the character's own. If the character lacks the layer or the
 * parameter buffer, neither is copied.
 */
using Engine.Animation;

namespace Pexa.Common.Animation.Systems;

/// <summary>Runs first in a tick, and sets the animators of characters to the state that the characters have
/// stored.</summary>
[InGroup<PredictedGroup>(First = true)]
[Before<ApplyAnimationParameterFromProxySystem>]
[Before<OverrideAnimationStateApplySystem>]
[Before<PredictedAnimationGroup>]
public sealed class UpdateOriginalAnimatorState : SystemBase
{
    Query _linked = null!,
        _simulated = null!;

    protected override void OnCreate()
    {
        Require<NetworkTime>();
        _linked = Query<AnimationParameterBufferLink>();
        _simulated = Query().All<AnimationParameterBufferLink, AnimatorLayer, AnimatorParameter, Simulate>();
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        // Lets an animated entity follow its character: it is simulated only in ticks that the
        // character has to predict. The query doesn't ask for Simulate, so that entities with it
        // switched off can be switched on again. This has to come before the next loop, which
        // takes only simulated entities.
        foreach (var row in _linked)
            if (
                World.TryGet(row.Get<AnimationParameterBufferLink>().Value, out Predicted predicted)
                && row.Has<Simulate>()
            )
                row.SetEnabled<Simulate>(predicted.ShouldPredict(now));

        foreach (var row in _simulated)
        {
            var character = row.Get<AnimationParameterBufferLink>().Value;
            if (row.Has<AnimatedPickupVisual>())
                Restore<PickupAnimatorControllerLayerProxy, PickupAnimatorControllerParameterProxy>(row, character);
            else
                Restore<AnimatorControllerLayerProxy, AnimatorControllerParameterProxy>(row, character);
        }
    }

    void Restore<TLayer, TParam>(Row row, Entity character)
        where TLayer : struct, ILayerProxy
        where TParam : struct, IParamProxy
    {
        if (!World.Has<TLayer>(character) || !World.Has<TParam>(character))
            return;
        AnimatorSyncUtils.CopyLayers(World.Buffer<TLayer>(character), row.Buffer<AnimatorLayer>());
        AnimatorSyncUtils.CopyParameters(World.Buffer<TParam>(character), row.Buffer<AnimatorParameter>());
    }
}

/// <summary>Runs after the animators, and stores their state on the characters, from where it is replicated.</summary>
[InGroup<PredictedGroup>]
[After<PredictedAnimationGroup>]
[After<Character.Taunts.CharacterTauntProcessingSystem>]
public sealed class UpdateProxyAnimatorState : SystemBase
{
    Query _simulated = null!;

    protected override void OnCreate()
    {
        Require<NetworkTime>();
        _simulated = Query().All<AnimationParameterBufferLink, AnimatorLayer, AnimatorParameter, Simulate>();
    }

    protected override void OnUpdate()
    {
        foreach (var row in _simulated)
        {
            var character = row.Get<AnimationParameterBufferLink>().Value;
            if (row.Has<AnimatedPickupVisual>())
                Store<PickupAnimatorControllerLayerProxy, PickupAnimatorControllerParameterProxy>(row, character);
            else
                Store<AnimatorControllerLayerProxy, AnimatorControllerParameterProxy>(row, character);
        }
    }

    void Store<TLayer, TParam>(Row row, Entity character)
        where TLayer : struct, ILayerProxy
        where TParam : struct, IParamProxy
    {
        if (!World.Has<TLayer>(character) || !World.Has<TParam>(character))
            return;
        // Has to be compared before the copy below, which resizes the stored buffer. If 12
        // parameters are stored and a new animator has 15, this is true once; after the copy both
        // have 15. The visual of a held item counts too: a change in its number of parameters also
        // makes the character's state machine repeat its animation.
        var isNew = World.Buffer<TParam>(character).Length != row.Buffer<AnimatorParameter>().Length;
        if (isNew && World.Has<LocoStateMachineComponent>(character))
            World.Get<LocoStateMachineComponent>(character).RepeatAnimation();
        AnimatorSyncUtils.CopyLayers(row.Buffer<AnimatorLayer>(), World.Buffer<TLayer>(character));
        AnimatorSyncUtils.CopyParameters(row.Buffer<AnimatorParameter>(), World.Buffer<TParam>(character));
    }
}
