/*
 * Makes the player store forget the session's login. The player's own data isn't changed here.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

/// <summary>The next login begins anew.</summary>
sealed class CheatResetPlayer : MetaHandler<Empty>
{
    protected override IMessage? Handle(MetaCall call, Empty request)
    {
        call.Players.Forget(call.Session.Login!);
        return null;
    }
}
