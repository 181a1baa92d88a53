using Engine.Hosting;
using Google.Protobuf;
using Kestro.Offline.Proto;
using pexaDTO;
using OfflineError = Kestro.Offline.Proto.RequestErrorCode;

namespace Pexa.Servers;

/// <summary>Repeats on the server what the client did offline: in order, by the server's own rules, and each request
/// only once, however often it is sent.</summary>
static class OfflineReplay
{
    /// <returns>False if the replay stopped because a request is missing in the sequence.</returns>
    public static bool Run(MetaCall call, OfflineRequestBatch? batch)
    {
        var idBefore = call.Player.OfflineStateId;
        foreach (var request in batch?.Requests ?? [])
        {
            var nextId = call.Player.OfflineStateId + 1;
            if (request.NewStateId > nextId)
                return false;
            if (request.NewStateId == nextId)
                Replay(call, request);
        }
        if (call.Player.OfflineStateId > idBefore)
            Compare(call.Player, batch!.ClientState);
        return true;
    }

    /// <summary>Saves what was replayed so far, and returns the error on which the client drops its queue of offline
    /// requests.</summary>
    public static MetaError GiveUp(MetaCall call, string reason)
    {
        call.Players.Save(call.Stored);
        call.Players.Commit();
        return new MetaError(OfflineError.UnrecoverableOfflineRequestError, reason);
    }

    static void Replay(MetaCall call, OfflineRequest request)
    {
        var before = call.Stored.Copy();
        try
        {
            var handler = MetaHandlers.Find(request.Cmd);
            if (!MetaHandlers.DefinitionOf(request.Cmd).isOffline)
                throw new MetaError(OfflineError.UnrecoverableOfflineRequestError, "it is no offline request");
            handler.Handle(call, request.Data);
            call.AdvanceQuests();
            call.Player.OfflineStateId = request.NewStateId;
        }
        catch (Exception error) when (error is MetaError or InvalidProtocolBufferException)
        {
            call.Stored = before;
            throw GiveUp(call, $"{request.Cmd} can't be replayed: {error.Message}");
        }
    }

    /// <summary>Logs where the client's state differs from the server's. The client's state is never adopted.</summary>
    static void Compare(Player player, ByteString clientState)
    {
        Player theirs;
        try
        {
            theirs = Player.Parser.ParseFrom(clientState);
        }
        catch (InvalidProtocolBufferException)
        {
            return;
        }

        // A client that has just started knows no player yet.
        if (theirs.PlayerId != player.PlayerId)
            return;
        if (PlayerDifferences.Between(player, theirs) is { Count: > 0 } differences)
            Log.Info($"Player {player.PlayerId} differs from the client's in: {string.Join(", ", differences)}.");
    }
}
