/*
 * Drives Room.Phase from Opening through Loading and Gathering to Playing, and back to Loading
 * when the game flow moves to another stage. Load replaces the level and sends the new scene to
 * connected seats. Once the server's own level is loaded, Gather requests the characters and, on
 * the first stage, adds bots. The SingleGameOrServerReady entity marks a started round: it is
 * created on entering Playing and destroyed by the next Load.
 */
using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.Character;
using Pexa.Common.GameFlow;
using Pexa.Common.LevelManagement;
using Pexa.Common.LevelManagement.Systems;
using Pexa.Common.Requests;
using Pexa.Common.RPC;
using Pexa.Common.Types;
using Pexa.Utils.Logging;

namespace Pexa.Servers.Match;

/// <summary>Loads the map of each stage, tells the clients, and starts the round once they have loaded it
/// too.</summary>
[InGroup<SimulationGroup>]
[After<LevelResetSystemGroup>]
sealed class StageSystem : RoomSystem
{
    /// <summary>
    /// The stage loaded last, counted from 0; a different number in the game flow triggers the next
    /// load.
    /// </summary>
    int _stage;
    double _gatheringSince;

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<SharedDataLoaded>();
    }

    protected override void OnUpdate()
    {
        World.TrySingleton(out GameFlowData flow);
        switch (Room.Phase)
        {
            case RoomPhase.Opening:
            // The condition applies to this label alone; Opening loads whatever the stage is.
            case RoomPhase.Playing when flow.CurrentStage != _stage:
                Load(flow.CurrentStage);
                break;
            case RoomPhase.Loading
                when LevelLoadSystem.IsLevelSceneLoaded(World) && World.HasSingleton<LevelMapLoaded>():
                Gather();
                break;
            // Must stay above the next case: while a seat lacks an invitation, the round can't
            // start and the waiting time restarts every tick. If that last happens at 12 and
            // LoadingTime is 30, waiting ends just after 42.
            case RoomPhase.Gathering when Room.Seats.Exists(static seat => seat.Invitation == null):
                _gatheringSince = Elapsed;
                break;
            case RoomPhase.Gathering when !IsSomebodyComing() || Elapsed - _gatheringSince > Room.Plan.LoadingTime:
                World.Create(new SingleGameOrServerReady());
                Room.Phase = RoomPhase.Playing;
                break;
        }
    }

    void Load(int stage)
    {
        _stage = stage;
        Room.Phase = RoomPhase.Loading;
        // Stays 0 until Gather sets the level of the new scene.
        Room.Network.Level = 0;
        Query<SingleGameOrServerReady>().DestroyAll();
        LevelLoadSystem.UnloadLevelScene(World, World.Singleton<LoadLevelSystemData>());

        // The game flow would clear these tags too late, since it is paused while the map loads: the rules remove the
        // heroes of winners from the level.
        foreach (var row in World.Query<WinnerTag, PassedTag>())
        {
            row.Get<WinnerTag>() = default;
            row.Get<PassedTag>() = default;
        }

        var levels = new LoadLevelTrait(World);
        var level = World.Singleton<CurrentLevelState>();
        var chosen = levels.LoadLevel(level, Room.Plan.Rating);
        levels.SetupRoomSkillLevel(Room.Plan.Rating);
        World.Singleton<LoadLevelSystemData>().Loaded = false;
        World.Log($"Stage {stage + 1} of {level.LevelName.Value}");

        // Kept in the room because Gather derives the network level from its scene hash.
        Room.Scene = new ChangeSceneNotify
        {
            NewScene = new SerializedSceneHash(chosen.SceneToLoadGuid),
            NewLevelId = chosen.LevelToLoadId,
            MapPool = Room.Content.Levels.Table.GetMapPool(level, stage),
        };
        foreach (var seat in Room.Seats)
        {
            // Reset even for seats that get no message, so readiness from the previous stage can't
            // end the next wait early.
            seat.IsReady = false;
            if (seat.HasGameInfo && World.Exists(seat.Connection))
                World.SendRpc(seat.Connection, Room.Scene);
        }
    }

    void Gather()
    {
        // Leaving Loading makes this run once per stage.
        Room.Phase = RoomPhase.Gathering;
        Room.Network.Level = NetworkStreamInGame.LevelOf(Room.Scene.NewScene.SceneHash);
        _gatheringSince = Elapsed;
        RequestUtility.NewSimulation(World, new CreateCharacterForPlayersWithoutThem());
        if (_stage > 0)
            return;

        // The first spawn points are for the humans, who come after the bots.
        World.Singleton<SpawnerData>().LastSpawnPointIndex = Room.Seats.Count;
        var teams = Room.Content.Levels.Table.GetStages(World.Singleton<CurrentLevelState>().LevelName)[0].TeamsToStart;
        using var commands = World.NewCommands();
        // Bots fill the places that seats leave over: 8 teams of 2 with 5 seats give 16 - 5 = 11
        // bots.
        new LoadLevelTrait(World).SpawnStartBots(commands, teams * Room.TeamSize - Room.Seats.Count);
        commands.Playback();
    }

    /// <summary>Whether a player is still loading. Players who are eliminated or disconnected aren't waited
    /// for.</summary>
    bool IsSomebodyComing()
    {
        foreach (var seat in Room.Seats)
        {
            var isOut = World.TryGet(seat.Player, out DroppedTag dropped) && dropped.IsDropped;
            // A seat without a connection is waited for only on the first stage, and only if its
            // player has never come.
            var isExpected = World.Exists(seat.Connection) || !seat.HasEverCome && _stage == 0;
            if (isExpected && !isOut && !seat.IsReady)
                return true;
        }

        return false;
    }
}
