using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

sealed class CheatRefreshPrestigeBar : CheatHandler<Empty>
{
    protected override IMessage Handle(MetaCall call, Empty request)
    {
        Days.ResetTokenBar(call);
        return call.Player.PlayerProgress;
    }
}
