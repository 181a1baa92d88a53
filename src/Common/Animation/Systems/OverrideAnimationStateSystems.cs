using Engine.Animation;

namespace Pexa.Common.Animation.Systems;

/// <summary>On an animated entity with replaced clips: the entity's own list of replacements.</summary>
public struct DisposableControllerAnimationsBlobRef : IComponent, ICleanup
{
    public Hash128[]? Value;
}

/// <summary>Puts the clips of a character's attack or taunt into the slots of its animator.</summary>
public static class OverrideAnimationStateApplySystemTrait
{
    public static Query AddDisposableQuery(World world) =>
        world.Query().All<ClipOverrides>().Absent<DisposableControllerAnimationsBlobRef>();

    /// <summary>Writes the requested clips into the entity's own list. The first change creates that list, so that the
    /// shared list stays as it is.</summary>
    public static void OverrideAnimation(
        ref ClipOverrides overrides,
        in OverrideAnimationState wanted,
        ref DisposableControllerAnimationsBlobRef ownClips,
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
        if (ownClips.Value == null || ownClips.Value != clips)
            ownClips.Value = overrides.Clips = new Hash128[clips.Length];
        ownClips.Value[attacks.FirstSlot] = wanted.AttackSlot1;
        ownClips.Value[attacks.SecondSlot] = wanted.AttackSlot2;
        ownClips.Value[taunts.TauntSlot] = wanted.TauntSlot;
    }

    public static void Dispose(ref DisposableControllerAnimationsBlobRef own) => own.Value = null;

    /// <summary>Removes the list of replacements, and the entity if it still exists.</summary>
    public static void Dispose(Entity entity, ref DisposableControllerAnimationsBlobRef own, CommandBuffer commands)
    {
        Dispose(ref own);
        commands.Remove<DisposableControllerAnimationsBlobRef>(entity);
        commands.Destroy(entity);
    }
}

public abstract class OverrideAnimationSystem : SystemBase
{
    Query _withoutList = null!,
        _animated = null!,
        _orphaned = null!;

    /// <summary>Whether the system is for animators that are updated in each tick, or for the others.</summary>
    protected abstract bool IsPredicted { get; }

    protected override void OnCreate()
    {
        Require<AttackClips>();
        Require<TauntClipsAnimationsData>();
        _withoutList = OverrideAnimationStateApplySystemTrait.AddDisposableQuery(World);
        var all = Query()
            .All<AnimationParameterBufferLink, DisposableControllerAnimationsBlobRef, ClipOverrides>()
            .All<Simulate>();
        _animated = IsPredicted ? all.All<PredictedAnimator>() : all.Absent<PredictedAnimator>();
        _orphaned = Query().All<DisposableControllerAnimationsBlobRef>().None<ClipOverrides>();
    }

    protected override void OnUpdate()
    {
        if (!_withoutList.IsEmpty)
        {
            using var found = _withoutList.Copy();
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

        if (_orphaned.IsEmpty)
            return;
        using var commands = World.NewCommands();
        foreach (var row in _orphaned)
            OverrideAnimationStateApplySystemTrait.Dispose(
                row.Entity,
                ref row.Get<DisposableControllerAnimationsBlobRef>(),
                commands
            );
        commands.Playback();
    }
}

/// <summary>Runs in each tick, so that an attack is visible from its first tick on.</summary>
[InGroup<PredictedGroup>]
[After<PredictedFixedStepGroup>]
[Before<PredictedAnimationGroup>]
public sealed class OverrideAnimationStateApplySystem : OverrideAnimationSystem
{
    protected override bool IsPredicted => true;
}

/// <summary>Runs once a frame.</summary>
[InGroup<SimulationGroup>]
[Before<MainAnimationGroup>]
public sealed class OverrideAnimationStateApplySystemNonPredicted : OverrideAnimationSystem
{
    protected override bool IsPredicted => false;
}
