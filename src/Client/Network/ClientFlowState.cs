using System.Net;
using Pexa.Common.Network;
using Pexa.Common.RPC;
using Pexa.Common.Types;

namespace Pexa.Client.Network;

/// <summary>States of a client in a match, from the first connection to the end.</summary>
public enum State
{
    Connect,
    WaitConnection,
    Authentication,
    AskGameInfo,
    WaitGameInfo,
    WaitLevel,
    CharacterLoading,
    PreparingForBattle,
    Game,
    RoundIsOver,
    WaitInterRoundScreen,
    InterRoundScreen,
    GameEnd,
    Error,
    Disconnected,
}

/// <summary>Singleton with the current state of the client's flow, and the data to connect.</summary>
public struct ClientFlowState : IComponent
{
    public State State;
    public IPEndPoint? Endpoint;
    public bool AutoConnect;
    public PlayerCredentials PlayerCredentials;
    public double LastKnownTime;
    public bool MockServerTickRateIsEnabled;
    public NetworkError Error;
}

public struct BattleId : IComponent
{
    public FixedString512 Value;
}

/// <summary>Singleton with the maps from which the current stage is chosen.</summary>
public struct MapPoolData : IComponent
{
    public SerializedSceneHashCollection Pool;
}

/// <summary>Singleton with the data that the server sent about itself after the login.</summary>
public struct ServerData : IComponent
{
    public FixedString64 ServerGitHash;
    public SessionInfo SessionInfo;
    public long PlayerId;
}

public static class ClientFlow
{
    /// <summary>Whether the client has lost its server in the middle of a match and tries to reconnect.</summary>
    public static bool IsReconnecting(World world) =>
        world.HasSingleton<ServerData>()
        && world.TrySingleton(out ClientFlowState flow)
        && flow.State is State.Connect or State.WaitConnection or State.Error;

    /// <summary>Whether the last round is over. The server may end then, and nobody has to go back to it.</summary>
    public static bool IsMatchDecided(World world) =>
        world.TrySingleton(out GameFlowData game)
        && game is { CurrentState: >= GameFlowState.RoundIsOver, LastStage: true };
}

/// <summary>Request to leave the match.</summary>
public struct AskLeaveGame : IComponent;
