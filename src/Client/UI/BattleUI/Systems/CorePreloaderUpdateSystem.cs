using Pexa.Common.LevelManagement;
using Pexa.Common.WinConditions;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Says which preloader covers the match, and holds the battle back until the HUD has done with it.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CorePreloaderUpdateSystem : HudFeed<PreloaderEventReceiver>
{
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
        if (IsLevelSelectDue(state, level))
            ShowLevelSelect(level);
        else if (state <= State.PreparingForBattle)
            Receiver.ShowBasicPreloader();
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
        var isOpening = state is State.WaitLevel or State.CharacterLoading or State.PreparingForBattle;
        if (isOpening || flow.CurrentState == GameFlowState.Startup)
            return true;
        return state is not (State.WaitInterRoundScreen or State.InterRoundScreen) && !level.Loaded;
    }

    void ShowLevelSelect(in LoadLevelSystemData level)
    {
        var pool = World.Singleton<MapPoolData>().Pool;
        _cachedMapPool.Clear();
        for (var i = 0; i < pool.GetCount(); i++)
            _cachedMapPool.Add(pool.Get(i).SceneHash);
        if (Receiver.PreloaderState.Value != CorePreloaderState.LevelSelectPreloader)
            Receiver.ShowLevelSelectPreloader(SelectedMap(level), _cachedMapPool, IsLastStage());
    }

    /// <summary>The maps are those of the level's last stage. <see cref="GameFlowData.LastStage"/> would say so only once its
    /// round is over.</summary>
    bool IsLastStage()
    {
        if (!World.TrySingleton(out LevelTableBlob table) || !World.TrySingleton(out CurrentLevelState level))
            return false;

        // A client hears of the new stage only once it has joined it. Until then its maps tell which one it is.
        var flow = World.Singleton<GameFlowData>();
        var stage = flow.CurrentState == GameFlowState.RoundIsOver ? flow.CurrentStage + 1 : flow.CurrentStage;
        var last = table.LevelTable.GetStages(level.LevelName).Length - 1;
        while (stage < last && !HasMapsShown(stage))
            stage++;
        return stage == last && HasMapsShown(stage);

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
