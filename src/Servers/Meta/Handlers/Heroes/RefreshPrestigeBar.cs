using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

sealed class RefreshPrestigeBar : MetaHandler<Empty>
{
    protected override IMessage Handle(MetaCall call, Empty request)
    {
        if (Days.IsDue(call, call.Player.PlayerProgress.PrestigeTokenClaimedNextRefreshTime))
            Days.ResetTokenBar(call);
        return call.Player.PlayerProgress;
    }
}
