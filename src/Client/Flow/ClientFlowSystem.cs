/*
 * Drives the connection, login, level loading and rounds of a client from one state in the
 * ClientFlowState singleton. OnUpdate runs one step per update: a notice of a new level goes
 * first, otherwise Step picks the method for the current state, and GoToState stores what it
 * returns. Answers from the server arrive as entities that Take reads and destroys. Rules that
 * need no connection are left to ClientFlowHelper, while this class sends the messages and adds or
 * removes the in-game marker on the connection. Failures go through Fail to the Error state, where
 * ReconnectOrGiveUp decides.
 */
using Pexa.Common.InterRoundScene;
using Pexa.Common.LevelManagement;
using Pexa.Common.LevelManagement.Systems;
using Pexa.Common.Network;
using Pexa.Common.RPC;
using Pexa.Common.Types;
using Pexa.Utils.Logging;

namespace Pexa.Client.Flow;

/// <summary>State machine that leads a client through a match on a server: it connects, logs in, loads the level,
/// joins, and follows the rounds. Each state waits for one event. After a lost connection it reconnects once.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<SimulationGroup>]
[Before<ClientConnectionEventListener>, Before<PredictedGroup>] // so that all later systems in a frame see its errors
public sealed class ClientFlowSystem : SystemBase
{
    const int MaxReconnections = 1;

    ClientFlowHelper _helper;
    /// <summary>
    /// Attempts since the last established connection. LogIn sets it back to 0, so each connection
    /// that comes about allows one more attempt.
    /// </summary>
    int _reconnections;

    ref ClientFlowState Flow => ref World.Singleton<ClientFlowState>();

    /// <summary>Entity of the connection; null from the frame in which the connection ends.</summary>
    Entity Connection => World.SingletonEntity<NetworkId>();

    bool IsGameOver => World.TrySingleton(out GameFlowData game) && game.CurrentState == GameFlowState.GameIsOver;

    protected override void OnCreate()
    {
        Require<ClientFlowState>();
        Require<NetworkEnd>();
        _helper = new ClientFlowHelper(World);
        // LoadLevel ends the scene between rounds even before the first level, and that reads this
        // singleton without a check.
        World.Create(new InterRoundSceneState());
    }

    protected override void OnUpdate()
    {
        var state = Flow.State;
        // Between rounds the in-game marker is off the connection, and the mock system is enabled
        // for that time. The flag in Flow remembers the last setting, so the system is only
        // touched on a change.
        var isBetweenRounds = state == State.InterRoundScreen;
        if (Flow.MockServerTickRateIsEnabled != isBetweenRounds)
            World.System<ServerTickRateMockSystem>().Enabled = Flow.MockServerTickRateIsEnabled = isBetweenRounds;

        // A client that is still loading, or has missed the end of the round, must also change the level when the
        // server does.
        var hasLevel = state is >= State.WaitLevel and <= State.InterRoundScreen;
        GoToState(hasLevel && !Query<ChangeSceneNotify>().IsEmpty ? ChangeScene() : Step(state));

        // The server waits for its clients to disconnect, while they still celebrate the winners.
        if (Flow.State is >= State.RoundIsOver and <= State.InterRoundScreen && IsGameOver && !Connection.IsNull)
            World.Create(new DisconnectRequest());
    }

    /// <summary>
    /// Can be called in any state, even after the connection has ended, as RemoveInGameMarker then
    /// does nothing. The marker goes before the request to disconnect is made.
    /// </summary>
    public void Disconnect()
    {
        World.Log("Disconnect");
        RemoveInGameMarker();
        Query<AskLeaveGame>().DestroyAll();
        World.Create(new DisconnectRequest { Reason = DisconnectReason.ConnectionClose });
        Flow.State = State.Disconnected;
    }

    /// <summary>
    /// A state whose condition isn't met falls through to the last case and stays. Take stands in
    /// the conditions, so a message is consumed only in the state that waits for it; one that comes
    /// early remains until then.
    /// </summary>
    State Step(State state) =>
        state switch
        {
            State.Connect => Connect(),
            State.WaitConnection when !Connection.IsNull => LogIn(),
            State.Authentication when Take(out AuthResponse response) => ReadLogin(response),
            State.AskGameInfo when World.HasSingleton<SharedData>() => AskGameInfo(),
            State.WaitGameInfo when Take(out AskGameInfoRpcResponse info) => ReadGameInfo(info),
            State.WaitLevel when IsLevelThere() && !Connection.IsNull => Join(),
            State.CharacterLoading => WaitForCharacter(),
            State.PreparingForBattle => PrepareForBattle(),
            State.Game => Play(),
            State.RoundIsOver => EndRound(),
            State.WaitInterRoundScreen => WaitForInterRoundScreen(),
            State.Error => ReconnectOrGiveUp(),
            State.Disconnected when IsGameOver => State.GameEnd,
            _ => state,
        };

    void GoToState(State state)
    {
        if (Flow.State == state)
            return;
        Flow.State = state;
        World.Log($"Go to state: {state}");
    }

    State Connect()
    {
        if (Flow.Endpoint is not { } server)
            return Fail(ErrorCode.UnknownError, "The address of the server can't be read");

        World.Log($"Connect to {server}");
        World.Create(new ConnectRequest { Endpoint = server, Ticket = Flow.PlayerCredentials.TicketSecret.Text });
        return State.WaitConnection;
    }

    State LogIn()
    {
        // Clears the error that led to a reconnection.
        Flow.Error.Code = ErrorCode.NoError;
        _reconnections = 0;
        Send(new AuthRequest { Credentials = Flow.PlayerCredentials });
        return State.Authentication;
    }

    State ReadLogin(in AuthResponse response)
    {
        World.Log("Received AuthResponse");
        if (!response.success)
            return Fail(ErrorCode.ConnectionRefused, nameof(DisconnectReason.AuthenticationFailure));
        World.SetSingleton(new BattleId { Value = response.BattleId });
        return State.AskGameInfo;
    }

    State AskGameInfo()
    {
        Send(new AskGameInfoRpcRequest());
        return State.WaitGameInfo;
    }

    State ReadGameInfo(in AskGameInfoRpcResponse info)
    {
        // After a reconnection this answer comes again. The existing singletons are kept, so there
        // is never a second one; a new map pool arrives through ChangeScene.
        if (!World.HasSingleton<MapPoolData>())
            World.Create(new MapPoolData { Pool = info.MapPool });
        if (!World.HasSingleton<ServerData>())
        {
            World.Create(
                new ServerData
                {
                    ServerGitHash = info.ServerGitHash,
                    SessionInfo = info.SessionInfo,
                    PlayerId = Flow.PlayerCredentials.PlayerId,
                }
            );
            Log.Info(info.SessionInfo.ToString());
        }

        return LoadLevel(info.Scene, info.LevelId);
    }

    State ChangeScene()
    {
        // OnUpdate has checked that a notice exists. If several have arrived, the last one counts
        // and the others are dropped.
        Take(out ChangeSceneNotify notice);
        // The marker is off while the level is replaced; Join adds it again once the new level is
        // there.
        RemoveInGameMarker();
        World.SetSingleton(new MapPoolData { Pool = notice.MapPool });

        // The server has loaded the level again, even if it is the same map.
        LevelLoadSystem.UnloadLevelScene(World, World.Singleton<LoadLevelSystemData>());
        return LoadLevel(notice.NewScene, notice.NewLevelId);
    }

    State LoadLevel(SerializedSceneHash scene, int levelId)
    {
        var info = World
            .Singleton<LevelTableBlob>()
            .LevelTable.Levels.Values.FirstOrDefault(level => level.LevelStageIndex == levelId);
        // Checked before anything is changed, so an unknown level or scene leaves the current one
        // in place and leads to Error.
        if (info == null || !World.Singleton<SceneLibrary>().Has(scene.SceneHash))
            return Fail(ErrorCode.InvalidVersion, nameof(DisconnectReason.ProtocolError));

        new LoadLevelTrait(World).EnterLevel(info);
        _helper.EndInterRoundScene();
        Query<PrepareBattleData>().DestroyAll();

        ref var level = ref World.Singleton<LoadLevelSystemData>();
        level.SceneToLoadGuid = scene.SceneHash;
        level.LevelToLoadId = levelId;
        // Unlike the scene between rounds, a level isn't preloaded for later activation.
        level.PreloadScene = false;
        level.Loaded = false;
        return State.WaitLevel;
    }

    /// <summary>
    /// The loaded scene alone isn't enough, its map must be ready too.
    /// </summary>
    bool IsLevelThere() => LevelLoadSystem.IsLevelSceneLoaded(World) && World.HasSingleton<LevelMapLoaded>();

    State Join()
    {
        // Nothing moves yet, so a pause by the garbage collector isn't noticed.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);

        // The marker carries a level derived from the scene that was really loaded, and is added
        // before the server gets JoinRpc. Step has made sure that the connection exists.
        var scene = World.Get<SceneReference>(World.Singleton<LoadLevelSystemData>().SceneEntity).SceneGUID;
        World.Add(Connection, new NetworkStreamInGame { Level = NetworkStreamInGame.LevelOf(scene) });
        World.Log("The in-game marker is added");
        Send(new JoinRpc { Credentials = Flow.PlayerCredentials });
        World.Create(new BindCameraToLocalPlayer());
        return State.CharacterLoading;
    }

    /// <summary>Tells the server that this client's hero is loaded. The server starts the round when all are. Who comes
    /// after the last round gets no hero, but sees its result and the celebration.</summary>
    State WaitForCharacter()
    {
        if (ClientFlow.IsMatchDecided(World))
            return State.RoundIsOver;

        var next = _helper.ProcessCharacterLoadingState();
        // Sent once per join, because each result other than CharacterLoading leaves this state.
        if (next != State.CharacterLoading)
            Send(new ReadyRpc());
        return IsGameOver ? Play() : next;
    }

    State PrepareForBattle()
    {
        using var commands = World.NewCommands();
        var next = _helper.ProcessPreparingForBattle(commands);
        // Played back at once, so that the next update finds the singleton that the helper has
        // requested, or no longer finds the one it removed.
        commands.Playback();
        return next;
    }

    State Play()
    {
        var next = _helper.ProcessGameState();
        // Disconnect sets the state to Disconnected, but GoToState then stores the returned
        // GameEnd, so the match ends there and not as a lost connection.
        if (next == State.GameEnd)
            Disconnect();
        return next;
    }

    State EndRound()
    {
        var next = _helper.ProcessRoundIsOverState();
        // Created only on the way out of this state, hence once per round. EndInterRoundScene
        // destroys it with everything else that has this component.
        if (next == State.WaitInterRoundScreen)
            World.Create(new CloneForInterRoundScene());
        return next;
    }

    State WaitForInterRoundScreen()
    {
        var next = _helper.ProcessWaitInterRoundState();
        if (next != State.WaitInterRoundScreen)
            RemoveInGameMarker();
        return next;
    }

    State ReconnectOrGiveUp()
    {
        var error = Flow.Error;
        // Only ConnectionLost is retried, and Fail is called with other codes in this class. If
        // the new attempt is lost before LogIn, the counter is still 1 and the client gives up.
        if (error.Code == ErrorCode.ConnectionLost && _reconnections < MaxReconnections)
        {
            World.Log($"Try reconnect #{++_reconnections}");
            return State.Connect;
        }

        World.Log($"{error.Code} happened: {error.Message}");
        World.Create(new DisconnectRequest());
        World.FindSceneObject<GameFlowEventReceiver>()?.OnError(error);
        return State.Disconnected;
    }

    State Fail(ErrorCode code, string message)
    {
        Flow.Error = new NetworkError { Code = code, Message = message };
        return State.Error;
    }

    void RemoveInGameMarker()
    {
        if (Connection.IsNull)
            return;
        World.Log("The in-game marker is removed");
        World.Remove<NetworkStreamInGame>(Connection);
    }

    void Send<T>(in T command)
        where T : IComponent
    {
        World.Log($"send {typeof(T).FullName}");
        World.SendRpc(Connection, command);
    }

    /// <summary>Takes the received messages of a type and returns the last one.</summary>
    bool Take<T>(out T message)
        where T : struct, IComponent
    {
        // Stays default if nothing has arrived; callers use it only after a true result or their
        // own check.
        message = default;
        var arrived = Query<T>();
        if (arrived.IsEmpty)
            return false;

        foreach (var row in arrived)
            message = row.Get<T>();
        arrived.DestroyAll();
        return true;
    }
}
