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
    /// <summary>Replays requests up to the first one that is missing in the sequence. The client sends the others
    /// again.</summary>
    public static void Run(MetaCall call, OfflineRequestBatch batch)
    {
        var idBefore = call.Player.OfflineStateId;
        foreach (var request in batch.Requests)
        {
            var nextId = call.Player.OfflineStateId + 1;
            if (request.NewStateId > nextId)
                return;
            if (request.NewStateId == nextId && Replay(call, request) is { } refusal)
                throw GiveUp(call, refusal);
        }
        if (call.Player.OfflineStateId > idBefore)
            Compare(call.Player, batch.ClientState);
    }

    /// <summary>Replays the whole queue of a client that logs in. A request that is missing here will never arrive. That
    /// happens when the server had to go back to an older copy of the player; what can still be done is done
    /// then.</summary>
    public static void RunAll(MetaCall call, OfflineRequestBatch batch)
    {
        var idBefore = call.Player.OfflineStateId;
        var refusals = new List<string>();
        foreach (var request in batch.Requests)
        {
            if (request.NewStateId > call.Player.OfflineStateId && Replay(call, request) is { } refusal)
                refusals.Add(refusal);
        }
        if (refusals.Count > 0)
            throw GiveUp(call, string.Join("; ", refusals));
        if (call.Player.OfflineStateId > idBefore)
            Compare(call.Player, batch.ClientState);
    }

    /// <summary>Saves what was replayed so far, and returns the error on which the client drops its queue of offline
    /// requests and tells the player.</summary>
    static MetaError GiveUp(MetaCall call, string reason)
    {
        call.Players.Save(call.Stored);
        call.Players.Commit();
        return new MetaError(OfflineError.UnrecoverableOfflineRequestError, reason);
    }

    /// <returns>Why the request was refused; null if it was replayed.</returns>
    static string? Replay(MetaCall call, OfflineRequest request)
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
            return null;
        }
        catch (Exception error) when (error is MetaError or InvalidProtocolBufferException)
        {
            call.Stored = before;
            return $"{request.Cmd} can't be replayed: {error.Message}";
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
