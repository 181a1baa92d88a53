namespace Pexa.Common.RPC.Cheats;

// Requests that testers can send to a match server. A server that doesn't allow cheats ignores them.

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

    /// <summary>Number of other players who get points too.</summary>
    public int ForFirstNPlayer;

    /// <summary>How much less each of the first <see cref="DoMinusXForFirstN"/> of these players gets than the one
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

/// <summary>Moves a player to a checkpoint. Checkpoints count from 1, over all laps.</summary>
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

/// <summary>Toggles whether the character's items are used up.</summary>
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
    /// <summary>Whether the match starts even if some players have not joined yet.</summary>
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

    /// <summary>Whether the meta server is told that the players have left.</summary>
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

    /// <summary>Number of other teams that get this state too.</summary>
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
