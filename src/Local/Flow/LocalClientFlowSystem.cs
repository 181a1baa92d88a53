/*
 * Drives a local match by moving the state in ClientFlowState at most one step per update. Handle
 * does the work of the current state and returns the next one, and GoToState stores it. Entities
 * are created and changed through a command buffer that is played back at the end of the update,
 * so what one state creates can be read from the next update on. After the first level the states
 * form a loop: the screen between rounds waits for a new stage, loads its level and returns to
 * WaitLevel.
 */
using Engine.Entities;
using Engine.Hosting;
using Engine.Scenes;
using Pexa.Client.Camera;
using Pexa.Client.Flow;
using Pexa.Client.InterRoundScreen;
using Pexa.Client.Network;
using Pexa.Common.Enums;
using Pexa.Common.GameFlow;
using Pexa.Common.InterRoundScene;
using Pexa.Common.LevelManagement;
using Pexa.Common.Player;
using Pexa.Common.Types;

namespace Pexa.Local.Flow;

/// <summary>State machine that leads through a match without a server: it chooses and loads the level, creates the
/// local player, starts the game flow, and loads the next level when a new stage begins.</summary>
[RunsIn(WorldKind.Local)]
[InGroup<SimulationGroup>]
public sealed class LocalClientFlowSystem : SystemBase
{
    const long LocalPlayerId = 1;

    ClientFlowHelper _helper;
    LoadLevelTrait _levels;
    Query _pendingScenes = null!;
    bool _hasTicked;

    protected override void OnCreate()
    {
        Require<PlayerInfoSource>();
        Require<PlayerTemplateHolder>();
        Require<LoadLevelSystemData>();
        Require<LevelTableBlob>();
        Require<LevelOptions>();
        Require<ClientFlowState>();
        Require<LocalClientFlowSystemState>();
        _pendingScenes = SceneSystemExtension.CreatePendingScenesQuery(World);
        _helper = new ClientFlowHelper(World);
        _levels = new LoadLevelTrait(World);
        World.Create(new LocalClientFlowSystemState());
        World.Create(new InterRoundSceneState());
        Log.Info("LocalClientFlowSystem start...");
    }

    protected override void OnUpdate()
    {
        if (!_hasTicked)
            Log.Info("LocalClientFlowSystem first tick...");
        _hasTicked = true;
        using var commands = World.NewCommands();
        // Handle runs first and only records its commands. The new state is stored next, and the
        // playback then applies the commands within the same update.
        GoToState(Handle(World.Singleton<ClientFlowState>().State, commands));
        commands.Playback();
    }

    /// <summary>
    /// Returning the state that was passed in means waiting: the same case runs again in the next
    /// update. Work that must happen once therefore has to go with a change of state.
    /// </summary>
    State Handle(State state, CommandBuffer commands)
    {
        switch (state)
        {
            case State.Connect:
                ChooseLevel(commands);
                return State.AskGameInfo;
            // There is no server to connect to or sign in to, so these three states share one
            // task: wait for the pending scenes, then load the level of stage 0.
            // CurrentLevelState, which LoadLevel reads, was created by the playback of an earlier
            // update.
            case State.WaitConnection or State.Authentication or State.AskGameInfo:
                if (!SceneSystemExtension.IsAllScenesLoaded(World, _pendingScenes))
                    return state;
                LoadLevel(commands, 0);
                return State.WaitLevel;
            // Both conditions are needed: the scene entity has to be loaded and the LevelMapLoaded
            // singleton has to exist before the player is created.
            case State.WaitGameInfo or State.WaitLevel:
                if (
                    !World.IsSceneLoaded(World.Singleton<LoadLevelSystemData>().SceneEntity)
                    || !World.HasSingleton<LevelMapLoaded>()
                )
                    return state;
                StartMatch(commands);
                return State.CharacterLoading;
            case State.CharacterLoading:
                if (_helper.IsCharacterLoaded())
                    commands.Create(new BindCameraToLocalPlayer());
                return _helper.ProcessCharacterLoadingState();
            case State.PreparingForBattle:
                return _helper.ProcessPreparingForBattle(commands);
            case State.Game:
                return _helper.ProcessGameState();
            case State.RoundIsOver:
                // The clone request is tied to the step into WaitInterRoundScreen, so waiting in
                // RoundIsOver for several updates doesn't repeat it.
                var next = _helper.ProcessRoundIsOverState();
                if (next == State.WaitInterRoundScreen)
                    commands.Create(new CloneForInterRoundScene());
                return next;
            case State.WaitInterRoundScreen:
                return _helper.ProcessWaitInterRoundState();
            case State.InterRoundScreen:
                return FollowStage(commands);
            // Final states: nothing here leads out of them.
            case State.GameEnd or State.Error or State.Disconnected:
                return state;
            default:
                throw new ArgumentOutOfRangeException(nameof(state), state, null);
        }
    }

    void GoToState(State state)
    {
        // The reference writes straight into the component, without the command buffer. An
        // unchanged state returns early, which keeps the log to real transitions.
        ref var flow = ref World.Singleton<ClientFlowState>();
        if (flow.State == state)
            return;
        flow.State = state;
        Log.Info($"[LocalClientFlow] Go to state: {(int)state}");
    }

    void ChooseLevel(CommandBuffer commands)
    {
        // The name goes into this system's own state and into CurrentLevelState, from which
        // LoadLevel and SetMapPool read it. The empty MapPoolData has to exist before SetMapPool,
        // which replaces the value on that entity instead of creating one.
        var level = _levels.SelectLevel(PlayerMode.Solo, 12, 1);
        World.Singleton<LocalClientFlowSystemState>().LevelName = level;
        commands.Create(new CurrentLevelState { LevelName = level });
        commands.Create(new MapPoolData());
    }

    void StartMatch(CommandBuffer commands)
    {
        // The player is requested through an entity that carries a copy of the profile: PlayerInfo
        // plus the wheel slots and pickup skins of the source entity. All of it is recorded in one
        // buffer, so the request is complete once playback ends.
        var source = World.SingletonEntity<PlayerInfoSource>();
        var request = commands.Create(
            new CreatePlayer
            {
                PlayerTemplate = World.Singleton<PlayerTemplateHolder>().PlayerTemplate,
                PlayerId = LocalPlayerId,
            }
        );
        commands.Add<SinglePlayerHumanPrototype>(request);
        commands.Add(request, World.Get<PlayerInfo>(source));
        foreach (var slot in World.TryBuffer<WheelSlot>(source))
            commands.Append(request, slot);
        foreach (var skin in World.TryBuffer<PickupSkin>(source))
            commands.Append(request, skin);
        commands.Create(new SingleGameOrServerReady());
        SetMapPool(commands, CurrentStage ?? 0);
    }

    /// <summary>Sets the maps from which the next one is drawn on the loading screen.</summary>
    void SetMapPool(CommandBuffer commands, int stage)
    {
        var level = World.Singleton<CurrentLevelState>();
        Log.Info($"Make pool for level {level.LevelName.Value}");
        var pool = World.Singleton<LevelTableBlob>().LevelTable.GetMapPool(level, stage);
        commands.Set(World.SingletonEntity<MapPoolData>(), new MapPoolData { Pool = pool });
    }

    /// <summary>
    /// Waits until the game flow reports a stage other than the last one loaded. LastGameStage
    /// starts at 0, the stage of the first level, so stage 0 keeps waiting. When the stage becomes
    /// 1, it is recorded, the scene between the rounds ends, the pool and level for 1 are set up,
    /// and WaitLevel follows. Recording the stage prevents a second load for it.
    /// </summary>
    State FollowStage(CommandBuffer commands)
    {
        if (CurrentStage is not { } stage)
            return State.InterRoundScreen;
        ref var flow = ref World.Singleton<LocalClientFlowSystemState>();
        if (flow.LastGameStage == stage)
            return State.InterRoundScreen;
        flow.LastGameStage = stage;
        _helper.EndInterRoundScene();
        SetMapPool(commands, stage);
        LoadLevel(commands, stage);
        return State.WaitLevel;
    }

    /// <summary>
    /// Null as long as no GameFlowData exists. StartMatch then takes stage 0, while FollowStage
    /// keeps waiting.
    /// </summary>
    int? CurrentStage => World.TrySingleton(out GameFlowData flow) ? flow.CurrentStage : null;

    /// <summary>Loads the level of the current stage. The game flow pauses until it is loaded.</summary>
    void LoadLevel(CommandBuffer commands, int roomRating)
    {
        // StartMatch creates this marker again once the level is loaded. The first load finds
        // none, and the null entity skips the block.
        if (World.SingletonEntity<SingleGameOrServerReady>() is { IsNull: false } ready)
        {
            Log.Info("Destroy SingleGameOrServerReady");
            commands.Destroy(ready);
        }
        if (!World.TrySingleton(out CurrentLevelState level))
        {
            Log.Error("CurrentLevelState not found, cannot load level");
            return;
        }
        Log.Info("LoadLevel");
        // Both callers pass the stage number as the rating: 0 for the first level, then the stage
        // just entered. It also sets the room's skill level, and the load result says how many
        // bots to request.
        var result = _levels.LoadLevel(level, roomRating);
        _levels.SpawnStartBots(commands, result.StartBotCount);
        _levels.SetupRoomSkillLevel(roomRating);
    }
}
