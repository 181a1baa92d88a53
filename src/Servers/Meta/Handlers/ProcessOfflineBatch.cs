using Google.Protobuf;
using Kestro.Offline.Proto;

namespace Pexa.Servers.Handlers;

sealed class ProcessOfflineBatch : StateHandler<OfflineRequestBatch>
{
    protected override IMessage? Handle(MetaCall call, OfflineRequestBatch request)
    {
        OfflineReplay.Run(call, request);
        return null;
    }
}
