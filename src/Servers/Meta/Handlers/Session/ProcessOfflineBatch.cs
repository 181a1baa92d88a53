using Google.Protobuf;
using Kestro.Offline.Proto;

namespace Pexa.Servers.Handlers;

/// <summary>What follows a gap is left unaccepted; the client sends it again together with what was missing.</summary>
sealed class ProcessOfflineBatch : MetaHandler<OfflineRequestBatch>
{
    protected override IMessage? Handle(MetaCall call, OfflineRequestBatch request)
    {
        OfflineReplay.Run(call, request);
        return null;
    }
}
