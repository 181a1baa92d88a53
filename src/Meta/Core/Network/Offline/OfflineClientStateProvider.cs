using Google.Protobuf;
using Kestro.Offline.Queue;
using Pexa.Meta.State;

namespace Pexa.Meta.Network;

public interface IOfflineClientStateSetter
{
    /// <summary>The state that the next offline request leads to.</summary>
    void SetState(Player state);
}

/// <summary>Tells the server what the client expects after a request, so that it can say where its replay differs.</summary>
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

    /// <summary>Nothing for the empty state of a session that has no player yet.</summary>
    internal static ArraySegment<byte> Serialize(Player state, long stateId)
    {
        if (state.PlayerId == 0)
            return ArraySegment<byte>.Empty;
        var message = DtoConverter.ToDto(state);
        message.OfflineStateId = stateId;
        return message.ToByteArray();
    }
}

/// <summary>The state that the client expects after the whole queue. It is worked out when a batch wants it, not with each change.</summary>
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

/// <summary>For when states aren't compared.</summary>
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
