/*
 * Calls off a scheduled erasure by clearing its date. Without a scheduled date the request fails
 * with InvalidAccountEraseState, so a repeated call fails too.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CancelScheduledProfileErase : MetaHandler<Empty>
{
    protected override IMessage? Handle(MetaCall call, Empty request)
    {
        MetaError.Unless(call.Player.ScheduledEraseDate != null, RequestErrorCode.InvalidAccountEraseState);
        call.Player.ScheduledEraseDate = null;
        return null;
    }
}
