using Engine.Hosting;
using Kestro.Offline.Proto;

namespace Pexa.Servers;

/// <summary>Does again what the client has already done, in order, and each request once, however often it is sent.</summary>
static class OfflineReplay
{
    public static void Run(MetaCall call, OfflineRequestBatch? batch)
    {
        if (batch == null) return;
        foreach (var request in batch.Requests)
        {
            var player = call.Player;
            if (request.NewStateId <= player.OfflineStateId) continue;
            try
            {
                var handler = MetaHandlers.Find(request.Cmd) ?? throw new MetaError(RequestErrorCode.UnrecoverableOfflineRequestError, $"{request.Cmd} is unknown here");
                handler.Handle(call, request.Data);
            }
            catch (Exception error) when (error is not MetaError { Code: (int)RequestErrorCode.UnrecoverableOfflineRequestError })
            {
                Log.Warning($"The offline request {request.Cmd} can't be replayed: {error.Message}");
                throw new MetaError(RequestErrorCode.UnrecoverableOfflineRequestError, error.Message);
            }
            player.OfflineStateId = request.NewStateId;
        }
    }
}
