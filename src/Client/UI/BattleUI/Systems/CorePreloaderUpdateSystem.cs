using Pexa.Common.LevelManagement;
using Pexa.Common.WinConditions;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Chooses the preloader that covers the match, and delays the start of the battle until the HUD is
/// ready.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CorePreloaderUpdateSystem : HudFeed<PreloaderEventReceiver>
{
    /// <summary>Last seconds of the countdown, in which the hero is shown instead of a preloader.</summary>
    const float ShownCountdown = 2;

    /// <summary>Seconds for which the preloader waits at most until all heroes that have joined have a body.</summary>
    const float LongestDressing = 1.5f;

    /// <summary>Frames that are drawn behind the preloader once all heroes have a body. What is drawn for the first time
    /// takes long.</summary>
    const int HiddenFrames = 1;

    readonly List<Hash128> _cachedMapPool = [];
    readonly HashSet<Entity> _announcedPlayers = [];
    Query _heroes = null!;
    Query _players = null!;
    float _dressing;
    int _framesDressed;
    PreloadAssetEventReceiver? _assets;
    bool _progressBarsLoaded;

    protected override void OnConnected()
    {
        Require<ClientFlowState>();
        Require<LoadLevelSystemData>();
        Receiver.ShowBasicPreloader();
        _assets = World.FindSceneObject<PreloadAssetEventReceiver>();
        _heroes = Query<ActualSkinData>();
        _players = Query().All<PlayerTag, Skin, SocialProfile>();
    }

    protected override void OnUpdate()
    {
        var state = World.Singleton<ClientFlowState>().State;
        var level = World.Singleton<LoadLevelSystemData>();
        if (ClientFlow.IsReconnecting(World))
            Receiver.HidePreloader(); // it would hide the message and the button to leave
        else if (IsLevelSelectDue(state, level))
            ShowLevelSelect(level);
        else if (state <= State.PreparingForBattle)
            ShowBasic();
        else if (state != State.Game || !AreHeroesDressing())
            Receiver.HidePreloader();

        if (Receiver.IsClientPrepared && World.HasSingleton<PrepareBattleData>())
            World.Singleton<PrepareBattleData>().AnimationFinished = true;
        Receiver.SetLevelLoadedState(level.Loaded);
        _progressBarsLoaded = _progressBarsLoaded || PreloadProgressBars();
        foreach (var player in _players)
            if (_announcedPlayers.Add(player.Entity))
                _assets?.AnnouncePlayer(player.Get<Skin>(), player.Get<SocialProfile>());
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

        // The client may learn that the next round starts before it learns the maps of that round.
        if (state is State.WaitInterRoundScreen or State.InterRoundScreen)
            return false;
        if (state == State.PreparingForBattle && IsAboutToPlay(flow))
            return false;
        var isOpening = state is State.WaitLevel or State.CharacterLoading or State.PreparingForBattle;
        return isOpening || flow.CurrentState == GameFlowState.Startup || !level.Loaded;
    }

    /// <summary>Whether the preloader still hides heroes that get their body. On slow machines that takes several long
    /// frames.</summary>
    bool AreHeroesDressing()
    {
        if (Receiver.PreloaderState.Value == CorePreloaderState.None)
            return false;
        NeededMethods.Begin("play");
        _dressing += DeltaTime;
        _framesDressed = AreAllDressed() ? _framesDressed + 1 : 0;
        if (
            _framesDressed <= HiddenFrames
            && _dressing < LongestDressing
            && World.TrySingleton(out GameFlowData flow)
            && !IsAboutToPlay(flow)
        )
            return true;
        _dressing = _framesDressed = 0;
        return false;
    }

    bool AreAllDressed()
    {
        foreach (var hero in _heroes)
            if (hero.Get<ActualSkinData>().LoadingStatus != SkinGradeLoadedStatus.GradeLoaded)
                return false;
        return true;
    }

    /// <summary>Whether play starts within the last seconds of the countdown. A slow machine then shows those instead
    /// of the map selection.</summary>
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

    /// <summary>Finds the stage to which the current maps belong. <see cref="GameFlowData.LastStage"/> can't be used,
    /// as it is only set at the end of the last round.</summary>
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

        // A client only learns the new stage once it has joined it. Until then the stage is found by its maps.
        var stages = table.LevelTable.GetStages(level.LevelName);
        var last = stages.Length - 1;
        var stage = Math.Min(
            last,
            flow.CurrentState == GameFlowState.RoundIsOver ? flow.CurrentStage + 1 : flow.CurrentStage
        );
        while (stage < last && !HasCurrentMaps(stage))
            stage++;
        Receiver.SetStage(
            isLast: last > 0 && stage == last && HasCurrentMaps(stage),
            players: stages[stage].TeamsToStart * table.LevelTable.Find(level.LevelName).TeamSize
        );

        bool HasCurrentMaps(int stage) =>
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
