using Pexa.Common.InterRoundScene;
using Pexa.Common.QualificationScene;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Reports in each frame the state of the match and the local player's result.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class GameFlowUpdateSystem : HudFeed<GameFlowEventReceiver>
{
    Query _localPlayer = null!;
    GameFlowData _lastKnownGameFlowData;

    protected override void OnConnected()
    {
        _localPlayer = Query().All<OwnedLocally, DroppedTag, WinnerTag, PassedTag>();
        Require<TickRate>();
        Require<NetworkTime>();
        Require<EndRoundTimeoutSettings>();
        Receiver.Init(World);
    }

    protected override void OnUpdate()
    {
        if (World.TrySingleton(out GameFlowData current))
            _lastKnownGameFlowData = current;
        var flow = _lastKnownGameFlowData;
        World.TrySingleton(out InterRoundSceneState scene);
        Receiver.UpdateView(
            new GameFlowViewModel(
                ReadState(flow),
                CountReadyPlayers(),
                flow.RoundCtx.PlayersToStart,
                World.Singleton<NetworkTime>().ServerTick,
                flow.EndTime,
                flow.StartTime,
                flow.StartNextRoundTime,
                World.Singleton<TickRate>().Step,
                ReadLocalResult(flow.LastGameRound),
                flow.Round,
                World.Singleton<EndRoundTimeoutSettings>(),
                ReadQualificationLength(),
                scene
            )
        );
    }

    protected override void OnDisconnected() =>
        Receiver.UpdateView(GameFlowViewModel.FromWithNewState(Receiver.GameFlowModel, GameFlowState.GameIsOver));

    /// <summary>Returns the state that the HUD shows. For players, the match ends with the celebration of its winners,
    /// which a slow machine, or a player who comes back late, may start after the server has ended the match.</summary>
    GameFlowState ReadState(in GameFlowData flow)
    {
        World.TrySingleton(out ClientFlowState client);
        var isSceneComing = client.State is >= State.CharacterLoading and <= State.InterRoundScreen;
        return isSceneComing && flow.CurrentState == GameFlowState.GameIsOver
            ? GameFlowState.RoundIsOver
            : flow.CurrentState;
    }

    int CountReadyPlayers()
    {
        var ready = 0;
        foreach (var row in World.Query<ReadyToPlay, DroppedTag>())
            if (row.Get<ReadyToPlay>().Value && !row.Get<DroppedTag>().IsDropped)
                ready++;
        return ready;
    }

    PlayerRoundResultModel ReadLocalResult(bool isLastRound)
    {
        foreach (var row in _localPlayer)
        {
            var hasPassed = row.Get<WinnerTag>().IsWinner || row.Get<PassedTag>().IsPassed;
            return new PlayerRoundResultModel(hasPassed, row.Get<DroppedTag>().IsDropped, isLastRound);
        }
        return new PlayerRoundResultModel(false, false, isLastRound);
    }

    float ReadQualificationLength()
    {
        if (
            !World.TrySingleton(out InterRoundSceneTheme theme)
            || !World.TrySingleton(out QualificationStageSettingsRepositoryRef stages)
        )
            return 0;
        var repository = stages.SettingsRepository;
        return repository.SettingsMap.TryGetValue(theme.Id, out var index) ? repository.Settings[index].TotalLength : 0;
    }
}
