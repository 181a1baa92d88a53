using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

/// <summary>This game has no duels, so nobody waits for one.</summary>
sealed class PvpMatcherLeave : MetaHandler<BoolValue>
{
    protected override IMessage? Handle(MetaCall call, BoolValue request) => null;
}
