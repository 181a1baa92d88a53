using System.Net;
using Pexa.Common.Network;
using Pexa.Common.RPC;
using Pexa.Common.Types;

namespace Pexa.Client.Network;

/// <summary>The way of a client through a match, from the first connection to the end.</summary>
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

/// <summary>Where the client stands; one a world.</summary>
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

/// <summary>The maps that the current stage is chosen from.</summary>
public struct MapPoolData : IComponent
{
    public SerializedSceneHashCollection Pool;
}

/// <summary>What the server first said about itself.</summary>
public struct ServerData : IComponent
{
    public FixedString64 ServerGitHash;
    public SessionInfo SessionInfo;
    public long PlayerId;
}

public static class ClientFlow
{
    /// <summary>The client has lost the server in the middle of the match, and tries to reach it again.</summary>
    public static bool IsReconnecting(World world) =>
        world.HasSingleton<ServerData>()
        && world.TrySingleton(out ClientFlowState flow)
        && flow.State is State.Connect or State.WaitConnection or State.Error;
}

/// <summary>Asks the client to leave the match.</summary>
public struct AskLeaveGame : IComponent;
