using Google.Protobuf;
using Microsoft.Data.Sqlite;
using Pexa.Meta.Network;
using Pexa.Platform;
using pexaDTO;

namespace Pexa.Servers;

public sealed partial class MetaServer
{
    List<Action>? _afterSave;
    bool _isDiskFull;

    /// <summary>Returns a copy of a player as the server has saved it; null if there is none.</summary>
    public Player? FindPlayer(long playerId)
    {
        lock (Gate)
            return Players.Load(playerId)?.Player;
    }

    /// <summary>Sends an event to a player if they are online. During a request, the event waits until the changes are
    /// saved and the answer is sent; it is dropped if the request fails.</summary>
    internal void Push(long playerId, MSP.Event name, IMessage payload)
    {
        var bytes = payload.ToByteString();
        AfterSave(() => SessionOf(playerId)?.Push(name, bytes));
    }

    /// <summary>Runs the action once the current change is saved, or at once when there is no current change.</summary>
    internal void AfterSave(Action action)
    {
        if (_afterSave == null)
            action();
        else
            _afterSave.Add(action);
    }

    /// <summary>Changes a player without a request from their client.</summary>
    internal void Change(long playerId, Action<MetaCall> change) =>
        Transact(() =>
        {
            var call = new MetaCall(this, playerId);
            change(call);
            call.Finish();
        });

    /// <summary>Tells the player if this error, which has kept the server from saving, means a full disk. Returns whether
    /// it does.</summary>
    internal bool TellIfDiskFull(Exception error)
    {
        const int sqliteFull = 13;
        if (error is not SqliteException { SqliteErrorCode: sqliteFull } && !SaveSpace.IsDiskFull(error))
            return false;
        lock (Gate)
        {
            if (_isDiskFull)
                return true;
            _isDiskFull = true;
        }
        DiskFull?.Invoke();
        return true;
    }

    /// <summary>Runs a change of the database. Either everything that <paramref name="work"/> writes is saved, or
    /// nothing.</summary>
    internal void Transact(Action work)
    {
        lock (Gate)
        {
            ObjectDisposedException.ThrowIf(_isDisposed, this);
            if (_afterSave != null)
                throw new InvalidOperationException("One change is under way already: start the next with AfterSave.");
            var waiting = _afterSave = [];
            try
            {
                work();
                Players.Commit();
                // A small change may find room on a disk that is as good as full.
                _isDiskFull = _isDiskFull && SaveSpace.IsMissing;
            }
            finally
            {
                _afterSave = null;
                Players.Rollback();
            }
            foreach (var action in waiting)
                action();
        }
    }
}
