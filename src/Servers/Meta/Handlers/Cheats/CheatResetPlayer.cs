using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

/// <summary>The next login begins anew.</summary>
sealed class CheatResetPlayer : CheatHandler<Empty>
{
    protected override IMessage? Handle(MetaCall call, Empty request)
    {
        call.Players.Delete(call.Player.PlayerId);
        call.Server.AfterSave(() => call.Session.Become(null));
        return null;
    }
}
