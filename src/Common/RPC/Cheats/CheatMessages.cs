namespace Pexa.Common.RPC.Cheats;

// What a tester may ask of a match server. Both ends know all of them; a server that is not run for testers ignores
// them.

public enum PlayerState
{
    Winner,
    Dropped,
    Playing,
}

[Rpc(RpcSender.Client)]
public struct AddScoreRpcRequest : IComponent
{
    public Entity Player;
    public int Score;

    /// <summary>So many other players get points too.</summary>
    public int ForFirstNPlayer;

    /// <summary>Each of the first <see cref="DoMinusXForFirstN"/> of those gets this much less than the one
    /// before.</summary>
    public int MinusX;
    public int DoMinusXForFirstN;
}

[Rpc(RpcSender.Client)]
public struct ChangeNameRequest : IComponent
{
    public FixedString32 NewName;
}

[Rpc(RpcSender.Client)]
public struct CharacterResetRpcRequest : IComponent
{
    public bool ResetAll;
    public uint PlayerId;
}

[Rpc(RpcSender.Client)]
public struct CollectablesResetRpcRequest : IComponent;

/// <summary>Checkpoints count from 1, through all laps.</summary>
[Rpc(RpcSender.Client)]
public struct CompleteCheckpointRpcRequest : IComponent
{
    public uint PlayerId;
    public int CheckpointNumber;
}

[Rpc(RpcSender.Client)]
public struct CompleteCheckpointForAllRpcRequest : IComponent
{
    public int CheckpointNumber;
}

[Rpc(RpcSender.Client)]
public struct DisableBotsRpc : IComponent
{
    public bool Disabled;
}

[Rpc(RpcSender.Client)]
public struct DisconnectAllRpcRequest : IComponent
{
    public DisconnectReason Reason;
}

[Rpc(RpcSender.Client)]
public struct DispenserManagerResetRpcRequest : IComponent;

/// <summary>Switches it on, and the next time off.</summary>
[Rpc(RpcSender.Client)]
public struct InfiniteItemRpcRequest : IComponent
{
    public Entity Character;
}

[Rpc(RpcSender.Client)]
public struct ItemDispenserResetRpcRequest : IComponent;

[Rpc(RpcSender.Client)]
public struct KillPlayerRpcRequest : IComponent
{
    public uint PlayerId;
}

[Rpc(RpcSender.Client)]
public struct LevelResetRpcRequest : IComponent;

[Rpc(RpcSender.Client)]
public struct MakeAllPlayersReadyRpcRequest : IComponent
{
    /// <summary>Nor does the match wait for guests who have not come.</summary>
    public bool Force;
}

[Rpc(RpcSender.Client)]
public struct PerformAttackForAllPlayersRpcRequest : IComponent;

[Rpc(RpcSender.Client)]
public struct PerformJumpAndAttackForAllPlayersRpcRequest : IComponent
{
    /// <summary>Seconds from the jump to the attack.</summary>
    public float Delay;
}

[Rpc(RpcSender.Client)]
public struct PlayTauntRpcRequest : IComponent
{
    public Entity Player;
    public Entity Character;
    public int TauntID;
}

[Rpc(RpcSender.Client)]
public struct RespawnPlayerRpcRequest : IComponent
{
    public SpawnPointStrategy Strategy;
    public uint DelayMilliseconds;
    public uint Identity;
    public SpawnPoint SpawnPoint;
}

[Rpc(RpcSender.Client)]
public struct SelectCustomizationSlotRpcRequest : IComponent
{
    public Entity Player;
    public Entity Character;
    public byte Slot;
}

[Rpc(RpcSender.Client)]
public struct ServerForceExitRequest : IComponent
{
    public int ExitCode;

    /// <summary>The meta server is told that the players have left.</summary>
    public bool GracefulExit;
}

[Rpc(RpcSender.Client)]
public struct SetBotRatingRpcRequest : IComponent
{
    public int Rating;
}

[Rpc(RpcSender.Client)]
public struct SetItemForAllPlayersRpcRequest : IComponent
{
    public ItemType ItemType;
    public int SkinId;
}

[Rpc(RpcSender.Client)]
public struct SetPlayerItemRpcRequest : IComponent
{
    public Entity Character;
    public ItemType ItemType;
    public int SkinId;
}

[Rpc(RpcSender.Client)]
public struct SetPlayerStateRpcRequest : IComponent
{
    public Entity Player;
    public PlayerState PlayerState;

    /// <summary>So many other teams get that state too.</summary>
    public int First;
    public bool OnlyBots;
}

[Rpc(RpcSender.Client)]
public struct SetSkinForAllPlayersRpcRequest : IComponent
{
    public Skin Skin;
}

[Rpc(RpcSender.Client)]
public struct SetSkinForPlayerRpcRequest : IComponent
{
    public Entity Character;
    public Skin Skin;
}

[Rpc(RpcSender.Client)]
public struct SetWheelActionForAllPlayersRpcRequest : IComponent
{
    public WheelSlot WheelSlot;
    public int SlotId;
}

[Rpc(RpcSender.Client)]
public struct SetWheelActionRpcRequest : IComponent
{
    public Entity Player;
    public WheelSlot WheelSlot;
    public int SlotId;
}

[Rpc(RpcSender.Client)]
public struct SpawnBotRpcRequest : IComponent
{
    public byte BotCount;
}
