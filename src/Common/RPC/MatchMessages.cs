namespace Pexa.Common.RPC;

// Messages for joining a match, in their order: log in, ask for the level, load it, join.

[Rpc(RpcSender.Client)]
public struct AuthRequest : IComponent
{
    public PlayerCredentials Credentials;
}

[Rpc(RpcSender.Server)]
public struct AuthResponse : IComponent
{
    public bool success;
    public FixedString512 BattleId;
}

[Rpc(RpcSender.Client)]
public struct AskGameInfoRpcRequest : IComponent;

[Rpc(RpcSender.Server)]
public struct AskGameInfoRpcResponse : IComponent
{
    public SerializedSceneHash Scene;
    public int LevelId;
    public FixedString64 ServerGitHash;
    public SessionInfo SessionInfo;
    public SerializedSceneHashCollection MapPool;
}

/// <summary>Sent by a client when it has loaded the level. It is sent again for each stage.</summary>
[Rpc(RpcSender.Client)]
public struct JoinRpc : IComponent
{
    public PlayerCredentials Credentials;
}

/// <summary>Tells clients that the match continues on another map.</summary>
[Rpc(RpcSender.Server, Waits = true)]
public struct ChangeSceneNotify : IComponent
{
    public SerializedSceneHash NewScene;
    public int NewLevelId;
    public SerializedSceneHashCollection MapPool;
}

/// <summary>Tells a client that a teammate has left for good.</summary>
[Rpc(RpcSender.Server)]
public struct TeamMateLeftRpc : IComponent
{
    public FixedString64 Name;
}

[Rpc(RpcSender.Server)]
public struct ErrorRpc : IComponent
{
    public GameError Error;
}

/// <summary>Part of the protocol, but never sent.</summary>
[Rpc(RpcSender.Either)]
public struct ConnectionStateInfoRequest : IComponent
{
    public int ReasonID;
    public int State;
}

/// <summary>Describes the match server and where it runs.</summary>
public struct SessionInfo
{
    public FixedString64 AllocationId;
    public long ServerID;
    public FixedString32 ServerIp;
    public FixedString32 QueueName;
    public FixedString32 PoolName;
    public FixedString64 BattleId;
    public FixedString32 EnvName;
    public FixedString64 LogFile;

    public readonly FixedString512 ToFixedString() => ToString();

    public override readonly string ToString() => $"SessionInfo:\nBattleId: {BattleId}\nLogFile: {LogFile}\n";
}
