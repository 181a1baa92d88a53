/*
 * Tells whether the account behind a token already belongs to a player: Taken carries the owner,
 * Empty means that there is none. A token that can't be verified gives InvalidLoginOrPassword.
 */
using Google.Protobuf;
using pexaDTO;
using AuthToken = Kestro.Networking.Proto.AuthToken;
using CommonError = Kestro.Networking.Proto.RequestErrorCode;

namespace Pexa.Servers.Handlers;

sealed class GetAccountStatus : MetaHandler<AuthToken>
{
    protected override IMessage Handle(MetaCall call, AuthToken request)
    {
        var account = call.Session.Verify(request) ?? throw new MetaError(CommonError.InvalidLoginOrPassword);
        return Profiles.OwnerOf(call, account) is { } owner
            ? new GetAccountStatusResponse { Taken = owner }
            : new GetAccountStatusResponse { Empty = true };
    }
}
