using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Returns the link to a match server's log. The server id is the number of the match.</summary>
sealed class CheatGetMmLogFileLink : CheatHandler<CheatGetMMLogFileLinkRequest>
{
    protected override IMessage Handle(MetaCall call, CheatGetMMLogFileLinkRequest request) =>
        new StringValue
        {
            Value =
                call.Server.Matches.LogLinkOf(request.ServerId)
                ?? throw new MetaError(quibDTO.RequestErrorCode.PvpRoomNotFound),
        };
}
