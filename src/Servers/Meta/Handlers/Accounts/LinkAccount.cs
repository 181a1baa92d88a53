/*
 * The player id in the request picks the branch: the session's own id adds the verified account to
 * this player, and another id switches the session. Both branches answer with an extended profile.
 */
using Google.Protobuf;
using pexaDTO;
using CommonError = Kestro.Networking.Proto.RequestErrorCode;

namespace Pexa.Servers.Handlers;

/// <summary>Links an account to the session's player. If the account belongs to another player, the session changes to
/// that player instead.</summary>
sealed class LinkAccount : MetaHandler<LinkAccountRequest>
{
    protected override IMessage Handle(MetaCall call, LinkAccountRequest request)
    {
        var account = call.Session.Verify(request.Token) ?? throw new MetaError(CommonError.InvalidLoginOrPassword);
        if (request.PlayerId == call.Player.PlayerId)
        {
            // A player may link only one account of a type. Linking the same account again passes,
            // because an equal account isn't counted.
            var hasOneOfItsKind = call
                .Players.AccountsOf(request.PlayerId)
                .Any(own => own.AuthType == account.AuthType && !own.Equals(account));
            MetaError.Unless(!hasOneOfItsKind, RequestErrorCode.AccountOfSameTypeLinked);
            call.Players.Link(account, request.PlayerId);
            return Profiles.Extended(call, call.Player);
        }

        // The verified account must lead to the requested player, or a client could switch to a
        // player by id alone.
        MetaError.Unless(
            call.Players.FindPlayer(account) == request.PlayerId,
            quibDTO.RequestErrorCode.NotEnoughPermissions
        );
        var chosen = call.Players.Load(request.PlayerId)!.Player;
        MetaError.Unless(call.Server.LoginBanOf(chosen) == null, RequestErrorCode.AddedAccountIsBanned);
        // The session's login is linked to the chosen player, so that later logins with it lead
        // there too.
        call.Players.Link(call.Session.Login!, chosen.PlayerId);
        call.Server.AfterSave(() => call.Session.Become(chosen.PlayerId));
        return Profiles.Extended(call, chosen);
    }
}
