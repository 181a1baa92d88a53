using Google.Protobuf;
using Kestro.Offline.Queue;
using Pexa.Meta.State;

namespace Pexa.Meta.Network;

public interface IOfflineClientStateSetter
{
    /// <summary>Sets the state of the player after the next offline request.</summary>
    void SetState(Player state);
}

/// <summary>Gives the server the state that the client expects after a request, so that the server can log where its
/// replay differs.</summary>
public sealed class OfflineClientStateProvider(PlayerState playerState)
    : IOfflineClientStateProvider,
        IOfflineClientStateSetter
{
    Player? _state;

    public void SetState(Player state) => _state = state;

    public ArraySegment<byte> GetState(long stateId)
    {
        if (_state == null)
            Log.Error("Player is not set for offline check; SetState should be called first!");
        return Serialize(_state ?? playerState.State, stateId);
    }

    /// <summary>Converts the state to bytes. The result is empty if the session has no player yet.</summary>
    internal static ArraySegment<byte> Serialize(Player state, long stateId)
    {
        if (state.PlayerId == 0)
            return ArraySegment<byte>.Empty;
        var message = DtoConverter.ToDto(state);
        message.OfflineStateId = stateId;
        return message.ToByteArray();
    }
}

/// <summary>Gives the state that the client expects after the whole queue of offline requests. It is only computed when
/// a batch is sent, not with each change.</summary>
public sealed class DevUserStatePersistenceStorage : ILastUserStatePersistenceStorage, IDisposable
{
    readonly PlayerState _playerState;
    readonly IStateIDPersistence _stateId;
    readonly IDisposable _subscription;
    ArraySegment<byte>? _latestState;

    public DevUserStatePersistenceStorage(PlayerState playerState, IStateIDPersistence stateId)
    {
        _playerState = playerState;
        _stateId = stateId;
        _subscription = playerState.ObservableState.Subscribe(_ => _latestState = null);
    }

    public ArraySegment<byte> Read() =>
        _latestState ??= OfflineClientStateProvider.Serialize(_playerState.State, _stateId.CurrentID);

    public void Write(ArraySegment<byte> state) => _latestState = state;

    public void Dispose() => _subscription.Dispose();
}

/// <summary>Is used when the states of client and server aren't compared.</summary>
public sealed class DummyOfflineClientStateProvider
    : IOfflineClientStateProvider,
        IOfflineClientStateSetter,
        ILastUserStatePersistenceStorage
{
    public void SetState(Player state) { }

    public ArraySegment<byte> GetState(long stateId) => ArraySegment<byte>.Empty;

    public ArraySegment<byte> Read() => ArraySegment<byte>.Empty;

    public void Write(ArraySegment<byte> state) { }
}
