using Google.Protobuf;
using Pexa.Meta.Network;
using pexaDTO;

namespace Pexa.Servers;

public sealed partial class MetaServer
{
    List<Action>? _afterSave;

    /// <summary>A copy of a player as the server holds it, or null.</summary>
    public Player? FindPlayer(long playerId)
    {
        lock (Gate)
            return Players.Load(playerId)?.Player;
    }

    /// <summary>Sends an event to a player who is online. During a request it waits until the changes are saved and the answer is out,
    /// and is dropped if the request fails.</summary>
    internal void Push(long playerId, MSP.Event name, IMessage load)
    {
        var bytes = load.ToByteString();
        AfterSave(() => SessionOf(playerId)?.Push(name, bytes));
    }

    /// <summary>Runs at once when no change is under way.</summary>
    internal void AfterSave(Action action)
    {
        if (_afterSave == null)
            action();
        else
            _afterSave.Add(action);
    }

    /// <summary>Changes a player who has not asked for it.</summary>
    internal void Change(long playerId, Action<MetaCall> change) =>
        Transact(() =>
        {
            var call = new MetaCall(this, playerId);
            change(call);
            call.Finish();
        });

    /// <summary>All that <paramref name="work"/> writes is saved, or none of it.</summary>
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
