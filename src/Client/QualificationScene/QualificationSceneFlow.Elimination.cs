using Engine.Animation;
using Pexa.Common.Animation;
using Pexa.Common.ImpactEffects.Settings;
using Pexa.Common.ImpactEffects.Systems;
using Pexa.Common.InterRoundScene;
using Pexa.Common.QualificationScene;

namespace Pexa.Client.QualificationScene;

public sealed partial class QualificationSceneFlow
{
    void RunWaitingAnimation()
    {
        Log.Info("[QualificationSceneFlow] run waiting animation");
        foreach (var character in Scene.IdToCharacter.Values)
            Animate(character, Waiting);
    }

    void RunDropoutAnimation(QualificationStageSettings settings, CommandBuffer commands)
    {
        foreach (var row in StandIns)
        {
            if (row.Get<WinnerTag>().IsWinner)
                continue;
            Log.Info("[QualificationSceneFlow] run dropout animation");
            var character = row.Get<CharacterLink>().CharacterEntity;
            Animate(character, Dropout);
            PlayEffect(settings.DropoutFX, row.Entity, character, commands);
        }
    }

    void RunDropoutAnimationOnAnimatedObjects()
    {
        foreach (var row in World.Query<AnimatedObject, AnimatorParameter>())
        {
            var isTaken = Scene.SpawnerToPlayer.TryGetValue(row.Get<AnimatedObject>().LinkedEntity, out var id);
            // An object whose spawner has no player drops as well. The order matters: the id is
            // only valid for the lookup if the spawner is taken.
            if (!isTaken || !Scene.IdToWinner[id])
                row.Buffer<AnimatorParameter>().SetValue(AnimatedObjectDropout.Hash, true);
        }
    }

    /// <summary>Lets the losers disappear one by one. Returns whether any of them is still visible.</summary>
    bool LetLosersDisappear(QualificationStageSettings settings, CommandBuffer commands)
    {
        var isPending = false;
        foreach (var (id, character) in Scene.IdToCharacter)
        {
            // QualificationDisappearTime also marks a loser as still visible. Vanish removes it
            // through the command buffer, so the phase ends one frame after the last loser has
            // vanished.
            if (Scene.IdToWinner[id] || !World.Has<QualificationDisappearTime>(character))
                continue;
            isPending = true;
            ref var timing = ref World.Get<QualificationDisappearTime>(character);
            // PhaseAge counts from the start of the disappearing phase. With an offset of 1.5 and
            // a DisappearPhaseLength of 2, the animation starts after 1.5 seconds and the hero
            // vanishes after 3.5.
            if (PhaseAge <= timing.TimeOffset)
                continue;
            if (!timing.StartDisappearAnimation)
            {
                Log.Info("[QualificationSceneFlow] run disappear animation");
                Animate(character, Disappear);
            }
            timing.StartDisappearAnimation = true;
            if (PhaseAge > timing.TimeOffset + settings.DisappearPhaseLength)
                Vanish(character, settings, commands);
        }
        return isPending;
    }

    void Vanish(Entity character, QualificationStageSettings settings, CommandBuffer commands)
    {
        World.Set(character, new IsDead { DeathTime = Now, Confirmed = true });
        commands.Remove<QualificationDisappearTime>(character);
        var bones = World.TryBuffer<BoneElement>(World.Get<GradeLink>(character).Grade);
        // The effect plays at the first bone of the hero's grade entity; without bones there is
        // none.
        if (!bones.IsEmpty)
            PlayEffect(settings.CharacterDisappearFX, character, bones[0].Entity, commands);
    }

    void PlayWinnerEffects(QualificationStageSettings settings, CommandBuffer commands)
    {
        foreach (var row in StandIns)
            if (row.Get<WinnerTag>().IsWinner)
                PlayEffect(settings.WinnerFX, row.Entity, row.Get<CharacterLink>().CharacterEntity, commands);
    }

    /// <summary>Enables one of the three animation states of the scene and disables the others. On a slow machine the
    /// character may already have been destroyed by the next level.</summary>
    void Animate(Entity character, ParameterKey state)
    {
        if (!World.Exists(character))
            return;
        var animator = World.Buffer<SetAnimationParameter>(character);
        // Writes all three parameters each time, so that exactly the one with the same hash is
        // true and the previous state is switched off.
        foreach (var other in (ReadOnlySpan<ParameterKey>)[Waiting, Disappear, Dropout])
            animator.SetParameterValue(other, other.Hash == state.Hash);
    }

    void PlayEffect(in ImpactEffectActionPreset effect, Entity target, Entity at, CommandBuffer commands)
    {
        // An effect without a preset, or at an entity without a LocalToWorld, is skipped silently.
        // Otherwise only position and rotation are taken over.
        if (effect.PresetId.IsEmpty || !World.TryGet(at, out LocalToWorld transform))
            return;
        var request = effect.At(new LocalTransform(transform.Position, transform.Rotation));
        ImpactEffectSystem.CreateImpactEffect(
            commands,
            request with
            {
                Target = target,
                AssociatedWithEntity = at,
                Start = Now,
            }
        );
    }
}
