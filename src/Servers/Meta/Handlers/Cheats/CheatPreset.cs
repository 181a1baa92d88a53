using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

sealed class CheatPreset : CheatHandler<Int32Value>
{
    protected override IMessage Handle(MetaCall call, Int32Value request)
    {
        NewPlayers.ApplyPreset(call, request.Value);
        return call.Player;
    }
}
