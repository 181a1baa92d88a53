using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

/// <summary>This game has no duels, so there is never one to end.</summary>
sealed class PvpAbort : MetaHandler<StringValue>
{
    protected override IMessage? Handle(MetaCall call, StringValue request) => null;
}
