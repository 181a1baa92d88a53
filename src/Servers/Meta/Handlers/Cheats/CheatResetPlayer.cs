using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

/// <summary>Deletes the player, so that the next login creates a new one.</summary>
sealed class CheatResetPlayer : CheatHandler<Empty>
{
    protected override IMessage? Handle(MetaCall call, Empty request)
    {
        call.Players.Delete(call.Player.PlayerId);
        call.Server.AfterSave(() => call.Session.Become(null));
        return null;
    }
}
