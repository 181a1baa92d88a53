using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

sealed class CheatSetPrestigeBar : CheatHandler<Int32Value>
{
    protected override IMessage Handle(MetaCall call, Int32Value request)
    {
        call.Player.PlayerProgress.PrestigeTokenPoints = Math.Max(0, request.Value);
        return call.Player.PlayerProgress;
    }
}
