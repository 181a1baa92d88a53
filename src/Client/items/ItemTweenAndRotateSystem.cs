/*
 * Two systems do the same work for different components: each picks a tween for a view and calls
 * FloatingViews.Animate, which moves the entity. The saved flag, base height and time live in the
 * view's animation component and are passed by reference, so each view keeps its own phase from
 * frame to frame. Both run before TransformGroup, so the new local transform is in place when that
 * group runs.
 */
using Engine.Maths;
using Pexa.Common;
using Pexa.Common.Gameplay.Collectables;
using Pexa.Common.items.Systems;

namespace Pexa.Client.Items;

/// <summary>Lets items on dispensers float up and down and rotate.</summary>
[InGroup<SimulationGroup>]
[After<ItemVisualsLoadSystem>]
[Before<TransformGroup>]
[RunsIn(WorldKind.Client)]
public sealed class ItemTweenAndRotateSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<ConstantSingleton>();
        Require<ItemAnimationSingleton>();
    }

    protected override void OnUpdate()
    {
        var defaultTween = World.Singleton<ItemAnimationSingleton>().PickUpsTweenData;
        foreach (var row in World.Query<ItemDispenserViewData, ItemDispencerAnimationViewData>())
        {
            ref var animation = ref row.Get<ItemDispencerAnimationViewData>();
            FloatingViews.Animate(
                World,
                row.Get<ItemDispenserViewData>().Entity,
                animation.HaveOverrideTween ? animation.TweenData : defaultTween,
                ref animation.IsPositionSaved,
                ref animation.PositionY,
                ref animation.Time
            );
        }
    }
}

/// <summary>Lets coins and other collectables float up and down and rotate.</summary>
[InGroup<SimulationGroup>]
[After<ItemVisualsLoadSystem>]
[Before<TransformGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CollectablesTween : SystemBase
{
    protected override void OnCreate()
    {
        Require<ConstantSingleton>();
        Require<ItemAnimationSingleton>();
    }

    protected override void OnUpdate()
    {
        var defaultTween = World.Singleton<ItemAnimationSingleton>().PickUpsTweenData;
        foreach (var row in World.Query<CollectablesDispenserViewData, CollectablesDispenserAnimationViewData>())
        {
            ref var animation = ref row.Get<CollectablesDispenserAnimationViewData>();
            FloatingViews.Animate(
                World,
                row.Get<CollectablesDispenserViewData>().Entity,
                animation.HaveOverrideTween ? animation.TweenData : defaultTween,
                ref animation.IsPositionSaved,
                ref animation.PositionY,
                ref animation.Time
            );
        }
    }
}

static class FloatingViews
{
    /// <summary>Moves a view by one frame, once its visual is loaded. The view floats around the height that it has at
    /// that time.</summary>
    public static void Animate(
        World world,
        Entity view,
        in TweenData tween,
        ref bool isSaved,
        ref float height,
        ref float time
    )
    {
        if (!world.Has<ItemVisualRootHolderComponent>(view))
            return;
        ref var transform = ref world.Get<LocalTransform>(view);
        // The height is saved once, because Y is overwritten below: reading it again would take in
        // the last offset, and the view would drift. While the flag stays set, a move in Y by
        // other code is undone in the next frame.
        if (!isSaved)
        {
            isSaved = true;
            height = transform.Position.Y;
        }
        // The remainder keeps the time within one period: with a period of 2, 1.9 + 0.2 becomes
        // 0.1, and the curve is read at 0.05. The period must not be 0, as the remainder would be
        // NaN and stay in the saved time.
        time = (time + world.Time.Delta) % tween.PickUpsVerticalTweenPeriod;
        transform.Position.Y =
            height + tween.PickUpsVerticalTweenCurve.Evaluate(time / tween.PickUpsVerticalTweenPeriod);
        // The rotation has no saved base: each frame's turn, scaled by the frame time, is
        // multiplied onto the rotation reached so far.
        transform.Rotation = Euler.Zxy(tween.PickUpsVisualIdleRotation * world.Time.Delta) * transform.Rotation;
    }
}
