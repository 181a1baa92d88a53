using Engine.Animation;
using Engine.Maths;
using Pexa.Common.Animation.Systems;
using Pexa.Common.QualificationScene;

namespace Pexa.Client.QualificationScene;

/// <summary>On a hero on the stage, until it has vanished.</summary>
public struct QualificationDisappearTime : IComponent
{
    /// <summary>Seconds that it waits when the losers' turn to vanish has come.</summary>
    public float TimeOffset;
    public bool StartDisappearAnimation;
}

public sealed partial class QualificationSceneFlow
{
    /// <summary>Seeded by the moment of the first scene: matches differ, but a run with the same frames gives the same pictures.</summary>
    XorShift _random;

    /// <summary>Not in the order of the result, which would give it away.</summary>
    IEnumerable<RoundResultPlayerModel> PlayersOfRound() =>
        Result.Teams.SelectMany(team => team.Players).OrderBy(player => player.Identity.ID);

    void SpawnCharacters(QualificationStageSettings settings)
    {
        Log.Info("[QualificationSceneFlow] SpawnCharacters...");
        if (_random.State == 0)
            _random = new XorShift((uint)Elapsed.GetHashCode() | 1);
        foreach (var (spot, player) in PlayersOfRound().Index())
        {
            var character = SpawnCharacter(player, spot);
            if (character.IsNull)
                return;
            var delay = _random.NextFloat(settings.DisappearPhaseMinDelay, settings.DisappearPhaseMaxDelay);
            World.Add(character, new QualificationDisappearTime { TimeOffset = delay });
            Scene.SpawnerToPlayer.TryAdd(SpawnPoints[spot].Name, player.Identity.ID);
            Scene.IdToWinner.TryAdd(player.Identity.ID, player.IsWinner);
            Scene.IdToCharacter.TryAdd(player.Identity.ID, character);
        }
    }

    /// <summary>Draws for each hero how it waits, drops and vanishes.</summary>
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
