using Pexa.Common.LevelManagement;
using Pexa.Common.WinConditions;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Says which preloader covers the match, and holds the battle back until the HUD has done with it.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CorePreloaderUpdateSystem : HudFeed<PreloaderEventReceiver>
{
    /// <summary>Seconds of the countdown that belong to the hero.</summary>
    const float ShownCountdown = 2;

    readonly List<Hash128> _cachedMapPool = [];
    PreloadAssetEventReceiver? _assets;
    bool _progressBarsLoaded;

    protected override void OnConnected()
    {
        Require<ClientFlowState>();
        Require<LoadLevelSystemData>();
        Receiver.ShowBasicPreloader();
        _assets = World.FindSceneObject<PreloadAssetEventReceiver>();
    }

    protected override void OnUpdate()
    {
        var state = World.Singleton<ClientFlowState>().State;
        var level = World.Singleton<LoadLevelSystemData>();
        if (ClientFlow.IsReconnecting(World))
            Receiver.HidePreloader(); // Under it the player could neither read what happens nor leave.
        else if (IsLevelSelectDue(state, level))
            ShowLevelSelect(level);
        else if (state <= State.PreparingForBattle)
            ShowBasic();
        else
            Receiver.HidePreloader();

        if (Receiver.IsClientPrepared && World.HasSingleton<PrepareBattleData>())
            World.Singleton<PrepareBattleData>().AnimationFinished = true;
        Receiver.SetLevelLoadedState(level.Loaded);
        _progressBarsLoaded = _progressBarsLoaded || PreloadProgressBars();
    }

    static Hash128 SelectedMap(in LoadLevelSystemData level) =>
        level.SceneToLoadGuid.IsEmpty ? level.LoadedSceneHash : level.SceneToLoadGuid;

    bool IsLevelSelectDue(State state, in LoadLevelSystemData level)
    {
        if (state is State.Error or State.Disconnected || !World.TrySingleton(out GameFlowData flow))
            return false;
        var hasChoice = World.TrySingleton(out MapPoolData maps) && maps.Pool.GetCount() >= 2;
        var mayBeBlitz =
            !World.TrySingleton(out WinConditionsData conditions) || WinConditionHelper.IsBlitz(conditions);
        if (!hasChoice || !mayBeBlitz || SelectedMap(level).IsEmpty)
            return false;

        // A client can hear that the next round starts before it hears which maps it is about.
        if (state is State.WaitInterRoundScreen or State.InterRoundScreen)
            return false;
        if (state == State.PreparingForBattle && IsAboutToPlay(flow))
            return false;
        var isOpening = state is State.WaitLevel or State.CharacterLoading or State.PreparingForBattle;
        return isOpening || flow.CurrentState == GameFlowState.Startup || !level.Loaded;
    }

    /// <summary>A machine that loads slowly gets to see the end of the countdown, and not the spinning maps.</summary>
    bool IsAboutToPlay(in GameFlowData flow)
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        var step = World.Singleton<TickRate>().Step;
        var isCounting = GameFlowViewModel.TryGetSeconds(now, flow.StartTime, step, out var seconds);
        return flow.CurrentState == GameFlowState.Play
            || flow.CurrentState == GameFlowState.Ready && isCounting && seconds < ShownCountdown;
    }

    void ShowLevelSelect(in LoadLevelSystemData level)
    {
        ReadMapPool();
        if (Receiver.PreloaderState.Value == CorePreloaderState.LevelSelectPreloader)
            return;
        DescribeStage();
        Receiver.ShowLevelSelectPreloader(SelectedMap(level), _cachedMapPool);
    }

    void ShowBasic()
    {
        if (Receiver.PreloaderState.Value == CorePreloaderState.BasicPreloader)
            return;
        ReadMapPool();
        DescribeStage();
        Receiver.ShowBasicPreloader();
    }

    void ReadMapPool()
    {
        World.TrySingleton(out MapPoolData maps);
        _cachedMapPool.Clear();
        for (var i = 0; i < maps.Pool.GetCount(); i++)
            _cachedMapPool.Add(maps.Pool.Get(i).SceneHash);
    }

    /// <summary>Finds the stage that the maps belong to. <see cref="GameFlowData.LastStage"/> would tell the last one
    /// only once its round is over.</summary>
    void DescribeStage()
    {
        if (
            !World.TrySingleton(out LevelTableBlob table)
            || !World.TrySingleton(out CurrentLevelState level)
            || !World.TrySingleton(out GameFlowData flow)
        )
        {
            Receiver.SetStage(isLast: false, players: 0);
            return;
        }

        // A client hears of the new stage only once it has joined it. Until then its maps tell which one it is.
        var stages = table.LevelTable.GetStages(level.LevelName);
        var last = stages.Length - 1;
        var stage = Math.Min(
            last,
            flow.CurrentState == GameFlowState.RoundIsOver ? flow.CurrentStage + 1 : flow.CurrentStage
        );
        while (stage < last && !HasMapsShown(stage))
            stage++;
        Receiver.SetStage(
            isLast: last > 0 && stage == last && HasMapsShown(stage),
            players: stages[stage].TeamsToStart * table.LevelTable.Find(level.LevelName).TeamSize
        );

        bool HasMapsShown(int stage) =>
            table
                .LevelTable.GetMapPool(level, stage)
                .GetAll()
                .Select(map => map.SceneHash)
                .SequenceEqual(_cachedMapPool);
    }

    bool PreloadProgressBars()
    {
        if (!World.TrySingleton(out ItemsViewDataTable table) || table.ItemsViewBlob is not { } views)
            return false;
        var icons = views
            .ItemsProgressBarVisualData.Values.Select(item => item.ItemIconPath)
            .Where(icon => !icon.IsEmpty);
        _assets?.PreloadAssets([.. icons.Select(icon => new FixedString128(icon.Text))]);
        return true;
    }
}
