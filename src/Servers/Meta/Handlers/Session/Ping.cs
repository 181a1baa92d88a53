/*
 * Returns the client's own timestamp beside the server's time, so that the client can compare
 * them.
 */
using Google.Protobuf;
using Kestro.Networking.Proto;

namespace Pexa.Servers.Handlers;

sealed class Ping : MetaHandler<Timestamp>
{
    protected override IMessage Handle(MetaCall call, Timestamp request) =>
        new PingResponse { ClientTimestamp = request, ServerTimestamp = Stamp.At(call.Now) };
}
