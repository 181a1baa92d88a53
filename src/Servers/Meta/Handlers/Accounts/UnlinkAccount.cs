using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Unlinks one of the player's accounts. The account that the session logged in with is refused, so that the
/// player can always log in again.</summary>
sealed class UnlinkAccount : MetaHandler<UnLinkAccountRequest>
{
    protected override IMessage Handle(MetaCall call, UnLinkAccountRequest request)
    {
        var isOwn = request.Account != null && call.Players.FindPlayer(request.Account) == call.Player.PlayerId;
        MetaError.Unless(
            isOwn && !request.Account!.Equals(call.Session.Login),
            quibDTO.RequestErrorCode.NotEnoughPermissions
        );
        call.Players.Unlink(request.Account!);
        return Profiles.Extended(call, call.Player);
    }
}
