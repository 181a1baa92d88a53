using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

/// <summary>This game has no duels, and no servers for them.</summary>
sealed class PvpServerList : MetaHandler<Int64Value>
{
    protected override IMessage Handle(MetaCall call, Int64Value request) => new quibDTO.PvpServerList();
}
