/*
 * Unlinks the player's accounts of the requested type. Unlike UnlinkAccount, it doesn't spare the
 * account that the session logged in with.
 */
using Google.Protobuf;

namespace Pexa.Servers.Handlers;

sealed class CheatEraseAuth : CheatHandler<pexaDTO.CheatEraseAuth>
{
    protected override IMessage? Handle(MetaCall call, pexaDTO.CheatEraseAuth request)
    {
        foreach (
            var account in call
                .Players.AccountsOf(call.Player.PlayerId)
                .Where(account => account.AuthType == request.AuthType)
        )
            call.Players.Unlink(account);
        return null;
    }
}
