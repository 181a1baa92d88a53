/*
 * Stores the requested text as the player's AbTag, and answers with no message.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

sealed class CheatAb : CheatHandler<StringValue>
{
    protected override IMessage? Handle(MetaCall call, StringValue request)
    {
        call.Player.AbTag = request.Value;
        return null;
    }
}
