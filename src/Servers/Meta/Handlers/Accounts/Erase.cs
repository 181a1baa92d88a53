/*
 * Deletes the session's player and then kicks the session.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Kestro.Networking.Proto;

namespace Pexa.Servers.Handlers;

sealed class Erase : MetaHandler<Empty>
{
    protected override IMessage? Handle(MetaCall call, Empty request)
    {
        call.Players.Delete(call.Player.PlayerId);
        // The kick waits for the save, so that the client isn't told of a deletion before it is
        // stored.
        call.Server.AfterSave(() => call.Session.Kick(KickReason.Deleted));
        return null;
    }
}
