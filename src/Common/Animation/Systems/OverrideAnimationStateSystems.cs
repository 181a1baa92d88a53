using Engine.Animation;

namespace Pexa.Common.Animation.Systems;

/// <summary>On an animated entity whose clips were replaced: the list of replacements made for it alone.</summary>
public struct DisposableControllerAnimationsBlobRef : IComponent, ICleanup
{
    public Hash128[]? Value;
}

/// <summary>Puts the clips that characters ask for, by attack or taunt, into the slots of their animators.</summary>
public static class OverrideAnimationStateApplySystemTrait
{
    public static Query AddDisposableQuery(World world) =>
        world.Query().All<ClipOverrides>().Absent<DisposableControllerAnimationsBlobRef>();

    /// <summary>The first change makes a list of the entity's own; from then on that one is rewritten.</summary>
    public static void OverrideAnimation(
        ref ClipOverrides overrides,
        in OverrideAnimationState wanted,
        ref DisposableControllerAnimationsBlobRef own,
        in AttackClips attacks,
        in TauntClipsAnimationsData taunts
    )
    {
        var clips = overrides.Clips;
        if (
            clips[attacks.FirstSlot] == wanted.AttackSlot1
            && clips[attacks.SecondSlot] == wanted.AttackSlot2
            && clips[taunts.TauntSlot] == wanted.TauntSlot
        )
            return;
        if (own.Value == null || own.Value != clips)
            own.Value = overrides.Clips = new Hash128[clips.Length];
        own.Value[attacks.FirstSlot] = wanted.AttackSlot1;
        own.Value[attacks.SecondSlot] = wanted.AttackSlot2;
        own.Value[taunts.TauntSlot] = wanted.TauntSlot;
    }

    public static void Dispose(ref DisposableControllerAnimationsBlobRef own) => own.Value = null;

    /// <summary>Clears away what is left of an animated entity: the list, and the entity if it still lives.</summary>
    public static void Dispose(Entity entity, ref DisposableControllerAnimationsBlobRef own, CommandBuffer commands)
    {
        Dispose(ref own);
        commands.Remove<DisposableControllerAnimationsBlobRef>(entity);
        commands.Destroy(entity);
    }
}

public abstract class OverrideAnimationSystem : SystemBase
{
    Query _unlisted = null!,
        _animated = null!,
        _left = null!;

    /// <summary>Whether it is for animators that step with the ticks, or for the others.</summary>
    protected abstract bool IsPredicted { get; }

    protected override void OnCreate()
    {
        Require<AttackClips>();
        Require<TauntClipsAnimationsData>();
        _unlisted = OverrideAnimationStateApplySystemTrait.AddDisposableQuery(World);
        var all = Query()
            .All<AnimationParameterBufferLink, DisposableControllerAnimationsBlobRef, ClipOverrides>()
            .All<Simulate>();
        _animated = IsPredicted ? all.All<PredictedAnimator>() : all.Absent<PredictedAnimator>();
        _left = Query().All<DisposableControllerAnimationsBlobRef>().None<ClipOverrides>();
    }

    protected override void OnUpdate()
    {
        if (!_unlisted.IsEmpty)
        {
            using var found = _unlisted.Copy();
            foreach (var entity in found)
                World.Add<DisposableControllerAnimationsBlobRef>(entity);
        }
        ref readonly var attacks = ref World.Singleton<AttackClips>();
        ref readonly var taunts = ref World.Singleton<TauntClipsAnimationsData>();
        foreach (var row in _animated)
            if (World.TryGet(row.Get<AnimationParameterBufferLink>().Value, out OverrideAnimationState wanted))
                OverrideAnimationStateApplySystemTrait.OverrideAnimation(
                    ref row.Get<ClipOverrides>(),
                    wanted,
                    ref row.Get<DisposableControllerAnimationsBlobRef>(),
                    attacks,
                    taunts
                );

        if (_left.IsEmpty)
            return;
        using var commands = World.NewCommands();
        foreach (var row in _left)
            OverrideAnimationStateApplySystemTrait.Dispose(
                row.Entity,
                ref row.Get<DisposableControllerAnimationsBlobRef>(),
                commands
            );
        commands.Playback();
    }
}

/// <summary>In each tick, so that an attack shows from its first one.</summary>
[InGroup<PredictedGroup>]
[After<PredictedFixedStepGroup>]
[Before<PredictedAnimationGroup>]
public sealed class OverrideAnimationStateApplySystem : OverrideAnimationSystem
{
    protected override bool IsPredicted => true;
}

/// <summary>Once a frame.</summary>
[InGroup<SimulationGroup>]
[Before<MainAnimationGroup>]
public sealed class OverrideAnimationStateApplySystemNonPredicted : OverrideAnimationSystem
{
    protected override bool IsPredicted => false;
}
