using Google.Protobuf;
using Kestro.Offline.Proto;

namespace Pexa.Servers.Handlers;

/// <summary>Replays offline requests. Those after a gap are not accepted; the client sends them again together with the
/// missing ones.</summary>
sealed class ProcessOfflineBatch : MetaHandler<OfflineRequestBatch>
{
    protected override IMessage? Handle(MetaCall call, OfflineRequestBatch request)
    {
        OfflineReplay.Run(call, request);
        return null;
    }
}
