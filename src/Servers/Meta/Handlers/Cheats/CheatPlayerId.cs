using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Links the login to another player. It takes effect at the next login.</summary>
sealed class CheatPlayerId : CheatHandler<CheatSetPlayerId>
{
    protected override IMessage? Handle(MetaCall call, CheatSetPlayerId request)
    {
        MetaError.Unless(call.Players.Load(request.PlayerId) != null, quibDTO.RequestErrorCode.PlayerNotFound);
        foreach (
            var account in call
                .Players.AccountsOf(call.Player.PlayerId)
                .Where(account => account.AuthType == request.AuthType)
        )
            call.Players.Link(account, request.PlayerId);
        return null;
    }
}
