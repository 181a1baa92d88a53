using Engine.Animation;
using Engine.Maths;
using Pexa.Common.Animation.Systems;
using Pexa.Common.QualificationScene;

namespace Pexa.Client.QualificationScene;

/// <summary>Part of a hero on the stage, until they have disappeared.</summary>
public struct QualificationDisappearTime : IComponent
{
    /// <summary>Seconds from the start of the disappearing phase until this hero disappears, if they have
    /// lost.</summary>
    public float TimeOffset;
    public bool StartDisappearAnimation;
}

public sealed partial class QualificationSceneFlow
{
    /// <summary>Seeded with the start time of the first scene. Matches differ, but runs with the same frames look
    /// alike.</summary>
    XorShift _random;

    /// <summary>Spawns the players in the order of the result. The spawn points of the stage are out of order, so that this
    /// doesn't reveal who goes on.</summary>
    void SpawnCharacters(QualificationStageSettings settings)
    {
        Log.Info("[QualificationSceneFlow] SpawnCharacters...");
        if (_random.State == 0)
            _random = new XorShift((uint)Elapsed.GetHashCode() | 1);
        foreach (var (index, player) in PlayersOfRound().Index())
        {
            var character = SpawnCharacter(player, index);
            if (character.IsNull)
                return;
            var delay = _random.NextFloat(settings.DisappearPhaseMinDelay, settings.DisappearPhaseMaxDelay);
            World.Add(character, new QualificationDisappearTime { TimeOffset = delay });
            Scene.SpawnerToPlayer.TryAdd(SpawnPoints[index].Name, player.Identity.ID);
            Scene.IdToWinner.TryAdd(player.Identity.ID, player.IsWinner);
            Scene.IdToCharacter.TryAdd(player.Identity.ID, character);
        }
    }

    /// <summary>Chooses random animations for each hero to wait, drop and disappear.</summary>
    void OverrideAnimations(QualificationStageSettings settings)
    {
        var random = new XorShift(Math.Max(1, (uint)Elapsed));
        var slots = World.Singleton<QualificationClips>();
        foreach (var character in Scene.IdToCharacter.Values)
        {
            var body = World.Get<ActualSkinData>(character).GradeEntity;
            var overrides = World.Get<ClipOverrides>(body);
            overrides.Clips = new Hash128[overrides.Clips.Length];
            Override(overrides, slots.WaitingSlot, settings.DropoutWaitingAnimationList, ref random);
            Override(overrides, slots.DropoutSlot, settings.DropoutAnimationList, ref random);
            Override(overrides, slots.DisappearSlot, settings.DisappearAnimationList, ref random);
            World.Set(body, overrides);
            World.Add(body, new DisposableControllerAnimationsBlobRef { Value = overrides.Clips });
        }
    }

    static void Override(in ClipOverrides overrides, int slot, Hash128[] candidates, ref XorShift random)
    {
        if (candidates.Length == 0)
            return;
        var clip = candidates[random.NextInt(candidates.Length)];
        if (overrides.Source.Find(clip) == null)
            Log.Error($"[QualificationSceneFlow] Clip with guid {clip} not found in QualificationClipsMap");
        else
            overrides.Clips[slot] = clip;
    }
}
