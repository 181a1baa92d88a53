using Engine.Hosting;
using Kestro.Offline.Proto;
using pexaDTO;
using OfflineError = Kestro.Offline.Proto.RequestErrorCode;

namespace Pexa.Servers;

/// <summary>Does again what the client has already done, in order, and each request once, however often it is sent.</summary>
static class OfflineReplay
{
    public static void Run(MetaCall call, OfflineRequestBatch? batch)
    {
        if (
            batch == null
            || batch.Requests.LastOrDefault() is not { } last
            || last.NewStateId <= call.Player.OfflineStateId
        )
            return;
        if (batch.ClientState.IsEmpty)
        {
            foreach (var request in batch.Requests)
                if (request.NewStateId > call.Player.OfflineStateId)
                    Replay(call, request);
        }
        else
            call.Player = Adopted(call.Player, batch);
        call.Player.OfflineStateId = last.NewStateId;
    }

    static void Replay(MetaCall call, OfflineRequest request)
    {
        try
        {
            var handler =
                MetaHandlers.Find(request.Cmd)
                ?? throw new MetaError(OfflineError.UnrecoverableOfflineRequestError, "it is unknown here");
            handler.Handle(call, request.Data);
        }
        catch (Exception error)
        {
            Log.Warning($"The offline request {request.Cmd} can't be replayed: {error.Message}");
            throw new MetaError(OfflineError.UnrecoverableOfflineRequestError, error.Message);
        }
    }

    /// <summary>A client that sends what came of its requests is taken at its word: nobody else plays on this machine, and so the rules of the
    /// game don't have to be written a second time.</summary>
    static Player Adopted(Player player, OfflineRequestBatch batch)
    {
        var told = Player.Parser.ParseFrom(batch.ClientState);
        told.PlayerId = player.PlayerId;
        return told;
    }
}
