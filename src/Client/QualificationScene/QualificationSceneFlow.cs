/*
 * Runs the scene as a state machine whose phase, phase start time and heroes are kept in the
 * QualificationSceneState singleton. While the scene is enabled and the stage is open, OnUpdate
 * calls Step once per frame, which does the work of one phase and picks the next through
 * SwitchPhase. Effects and component removals are queued in a command buffer and applied after the
 * step. At End, OnUpdate returns early, so another run needs the phase to be set back from
 * elsewhere.
 */
using Engine.Reactive;
using Pexa.Common.QualificationScene;
using Phase = Pexa.Client.QualificationScene.QualificationSceneState.Phase;

namespace Pexa.Client.QualificationScene;

/// <summary>Plays the scene between two rounds: all heroes wait, those who are out drop and disappear, and the others
/// celebrate.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed partial class QualificationSceneFlow : InterRoundSceneSystemBase
{
    ref QualificationSceneState Scene => ref World.Singleton<QualificationSceneState>();
    /// <summary>
    /// Starts again from zero at each SwitchPhase, so delays add up: with a DropoutDelay of 2 and a
    /// DropoutLength of 3, the losers drop after 2 seconds and the next phase comes 3 seconds
    /// later.
    /// </summary>
    double PhaseAge => Elapsed - Scene.PhaseStartTime;

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<QualificationClips>();
        Require<QualificationStageSettingsRepositoryRef>();
        World.Create(new QualificationSceneState());
    }

    protected override void OnUpdate()
    {
        if (!Scene.IsEnabled || !IsStageOpen || Scene.CurrentPhase == Phase.End)
            return;
        // Step then handles Init in this same frame.
        if (Scene.CurrentPhase == Phase.None)
            SwitchPhase(Phase.Init);
        using var commands = World.NewCommands();
        Step(SettingsOf(World.Singleton<QualificationStageSettingsRepositoryRef>().SettingsRepository), commands);
        commands.Playback();
    }

    void Step(QualificationStageSettings settings, CommandBuffer commands)
    {
        switch (Scene.CurrentPhase)
        {
            case Phase.Init:
                AddAllCloneToClenUpBuffer();
                // SpawnCharacters fills these with TryAdd, which keeps an existing entry. Without
                // clearing, a returning player would keep the hero and result of the previous
                // scene.
                Scene.SpawnerToPlayer.Clear();
                Scene.IdToCharacter.Clear();
                Scene.IdToWinner.Clear();
                SwitchPhase(Phase.Spawn);
                break;
            case Phase.Spawn:
                SpawnCharacters(settings);
                SwitchPhase(Phase.WaitForSkinLoading);
                break;
            // While the guard is false no case matches, so the phase stays and is tested again in
            // the next frame.
            case Phase.WaitForSkinLoading when AllSkinGradesLoaded():
                SwitchPhase(Phase.AfterSkinLoading);
                break;
            case Phase.AfterSkinLoading:
                // Needs the loaded skins, because the clips are replaced on each hero's grade
                // entity.
                OverrideAnimations(settings);
                RunWaitingAnimation();
                TurnOnQualificationTvAnimation();
                StartPlaying();
                SwitchPhase(Phase.DropOut);
                break;
            case Phase.DropOut when PhaseAge > settings.DropoutDelay:
                RunDropoutAnimation(settings, commands);
                CryOut(PlayersOfRound().Where(player => !player.IsWinner), 0.1f);
                RunDropoutAnimationOnAnimatedObjects();
                SwitchPhase(Phase.WaitDropOut);
                break;
            case Phase.WaitDropOut when PhaseAge > settings.DropoutLength:
                SwitchPhase(settings.IncludeDisappearPhase ? Phase.Disappear : Phase.Final);
                break;
            case Phase.Disappear:
                // Without any losers this is false at once, and the winners celebrate in the next
                // frame.
                if (!LetLosersDisappear(settings, commands))
                    SwitchPhase(Phase.Final);
                break;
            case Phase.Final:
                PlayWinnerEffects(settings, commands);
                PlayWinnerTaunt(commands);
                CryOut(PlayersOfRound().Where(player => player.IsWinner), 0.5f);
                SwitchPhase(Phase.End);
                break;
        }
    }

    void SwitchPhase(Phase phase)
    {
        LogSwitch((int)Scene.CurrentPhase, (int)phase);
        Scene.CurrentPhase = phase;
        Scene.PhaseStartTime = Elapsed;
    }

    void TurnOnQualificationTvAnimation()
    {
        var players = PlayersOfRound().ToList();
        // With 12 players and 8 winners the message holds 12 and 8. QualificationTv keeps the
        // first message it gets and counts down from it.
        MessageBroker.Default.Publish(
            new PlayQualificationTvAnimation(players.Count, players.Count(player => player.IsWinner))
        );
    }
}
