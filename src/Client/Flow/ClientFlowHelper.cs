/*
 * Decides when a client may go on from loading its hero to the battle, the result of the round and
 * the scene between rounds. ClientFlowSystem calls the method for its current state in each update
 * and stores the returned state; returning the same state means to wait. The struct holds only the
 * world and a query, so progress lives in singletons: PrepareBattleData for the opening,
 * LoadLevelSystemData for the preloaded scene and InterRoundSceneState for its timing.
 * ProcessRoundIsOverState must fill the last two before ProcessWaitInterRoundState can use them.
 */
using Pexa.Common.Enums;
using Pexa.Common.GameRule.Race;
using Pexa.Common.InterRoundScene;
using Pexa.Common.LevelManagement;
using Pexa.Common.LevelManagement.Systems;
using Pexa.Common.QualificationScene;
using Pexa.Common.WinConditions;
using Pexa.Utils.Logging;

namespace Pexa.Client.Flow;

/// <summary>Steps of a client's flow through a match that need no connection. Each returns the state that
/// follows.</summary>
public readonly struct ClientFlowHelper(World world)
{
    readonly Query _own = world.Query().All<CharacterTag, ActualSkinData, OwnedLocally>();

    public bool IsCharacterLoaded()
    {
        // Exactly one own hero must match. With none, or with two for a moment, the answer is no,
        // and First is not read.
        if (_own.Count != 1)
            return false;
        return world.Get<ActualSkinData>(_own.First).LoadingStatus == SkinGradeLoadedStatus.GradeLoaded;
    }

    public bool IsAnyCharacterLoaded() => !world.Query<CharacterTag>().IsEmpty;

    public bool IsSpectator() => !world.Query<Spectator.Spectator>().IsEmpty;

    /// <summary>
    /// A spectator has no hero of its own to wait for, so any character in the world is enough.
    /// </summary>
    public State ProcessCharacterLoadingState() =>
        IsCharacterLoaded() || IsSpectator() && IsAnyCharacterLoaded()
            ? State.PreparingForBattle
            : State.CharacterLoading;

    /// <summary>
    /// The first call requests the PrepareBattleData singleton, later calls wait for
    /// AnimationFinished, and the last one removes it. Changes only go into the buffer, so the
    /// caller must play it back before the next call, or that call finds no singleton and requests
    /// another.
    /// </summary>
    public State ProcessPreparingForBattle(CommandBuffer commands)
    {
        var opening = world.SingletonEntity<PrepareBattleData>();
        if (opening.IsNull)
            commands.Create(new PrepareBattleData());
        else if (world.Get<PrepareBattleData>(opening).AnimationFinished)
        {
            commands.Destroy(opening);
            return State.Game;
        }
        return State.PreparingForBattle;
    }

    public State ProcessGameState()
    {
        world.TrySingleton(out GameFlowData flow);
        return flow.CurrentState switch
        {
            GameFlowState.RoundIsOver => State.RoundIsOver,
            GameFlowState.GameIsOver => State.GameEnd,
            _ => State.Game,
        };
    }

    /// <summary>Once somebody has won the round, prepares the scene that follows it.</summary>
    public State ProcessRoundIsOverState()
    {
        if (!world.TrySingleton(out GameFlowData flow))
            return State.RoundIsOver;
        var (scene, id) = GetInterRoundScene(flow);
        // Both conditions are checked again in each update, and nothing is changed until they
        // hold.
        if (scene.IsEmpty || !HasWinner())
            return State.RoundIsOver;
        ref var level = ref world.Singleton<LoadLevelSystemData>();
        level.SceneToLoadGuid = scene;
        level.LevelToLoadId = -1;
        level.Loaded = false;
        // The scene is only loaded here. ProcessWaitInterRoundState waits for Loaded, which must
        // therefore be reset, and activates the scene later.
        level.PreloadScene = true;
        // Replaces the state of the previous round. LastKnownTime is the start from which
        // ProcessWaitInterRoundState measures how long the result has been shown.
        world.SetSingleton(
            new InterRoundSceneState
            {
                CurrentSceneId = id,
                IsRace = world.HasSingleton<RaceCheckpointParent>(),
                LastKnownTime = world.Time.Elapsed,
            }
        );
        var hasConditions = world.TrySingleton<WinConditionsData>(out var conditions);
        if (!hasConditions)
            world.Error("WinConditionsData not found!!!");
        // Missing conditions are logged but don't stop the flow; the round then doesn't count as a
        // blitz.
        if (world.HasSingleton<WinnerSceneState>())
            world.Singleton<WinnerSceneState>().IsBlitz = hasConditions && WinConditionHelper.IsBlitz(conditions);
        return State.WaitInterRoundScreen;
    }

    /// <summary>Waits while the result of the round is shown, then opens the scene that follows.</summary>
    public State ProcessWaitInterRoundState()
    {
        if (
            !world.TrySingleton(out EndRoundTimeoutSettings times)
            || !world.TrySingleton(out GameFlowData flow)
            || !world.HasSingleton<InterRoundSceneState>()
        )
            return State.WaitInterRoundScreen;
        ref var scene = ref world.Singleton<InterRoundSceneState>();
        var timeShown = world.Time.Elapsed - scene.LastKnownTime;
        // With ShowResultTime 3 and DelayBeforeLoading 1, the transition starts at 3 seconds and
        // the scene opens at 4. If the scene is loaded only after 5 seconds, both happen in the
        // same call.
        if (timeShown < times.ShowResultTime || !world.Singleton<LoadLevelSystemData>().Loaded)
            return State.WaitInterRoundScreen;
        // The calls during the delay come through here again; the check on the phase keeps them
        // from starting the transition anew.
        if (scene.CurrentPhase == InterRoundSceneState.Phase.None)
            scene.Transition();
        if (timeShown < times.ShowResultTime + times.DelayBeforeLoading)
            return State.WaitInterRoundScreen;
        // LastStage selects which of the two scenes is enabled: the winners after the last stage,
        // the qualification after any other. Both phases are reset, as they may remain from an
        // earlier round.
        if (world.HasSingleton<QualificationSceneState>())
        {
            ref var qualification = ref world.Singleton<QualificationSceneState>();
            qualification.CurrentPhase = QualificationSceneState.Phase.None;
            qualification.IsEnabled = !flow.LastStage;
        }
        if (world.HasSingleton<WinnerSceneState>())
        {
            ref var winner = ref world.Singleton<WinnerSceneState>();
            winner.CurrentPhase = WinnerSceneState.Phase.None;
            winner.IsEnabled = flow.LastStage;
        }
        scene.Start();
        LevelLoadSystem.ActivatePreloadedScene(world);
        return State.InterRoundScreen;
    }

    /// <summary>Removes the heroes of the scene between two rounds, and ends it. On a slow machine it may not even have
    /// begun.</summary>
    public void EndInterRoundScene()
    {
        world.Query<CloneForInterRoundScene>().DestroyAll();
        if (world.HasSingleton<QualificationSceneState>())
            world.Singleton<QualificationSceneState>().IsEnabled = false;
        // Needs the InterRoundSceneState that ClientFlowSystem creates in OnCreate, also when no
        // such scene has been shown.
        world.Singleton<InterRoundSceneState>().End();
    }

    /// <summary>Returns the scene that follows the current stage, and the id of its theme.</summary>
    public (Hash128 scene, int id) GetInterRoundScene(in GameFlowData flow)
    {
        world.TrySingleton(out InterRoundSceneTheme theme);
        return flow.LastStage
            ? Choose(
                world.TrySingleton<WinnerSceneSettingsRepositoryRef>(out var winner) ? winner.SettingsRepository : null,
                theme.Id
            )
            : Choose(
                world.TrySingleton<QualificationStageSettingsRepositoryRef>(out var stages)
                    ? stages.SettingsRepository
                    : null,
                theme.Id
            );

        // A theme without a scene falls back to theme 0: if theme 3 has none, the result is the
        // scene of theme 0 with id 0. Without a repository the hash is empty, and
        // ProcessRoundIsOverState keeps waiting.
        static (Hash128, int) Choose<T>(InterRoundSceneSettingsRepository<T>? repository, int theme)
            where T : IInterRoundSceneSettings =>
            repository == null ? default
            : repository.GetSceneHash(theme) is { IsEmpty: false } own ? (own, theme)
            : (repository.GetSceneHash(0), 0);
    }

    public bool HasWinner()
    {
        // Having a WinnerTag isn't enough, its IsWinner flag decides.
        foreach (var row in world.Query<WinnerTag>())
            if (row.Get<WinnerTag>().IsWinner)
                return true;
        return false;
    }
}
