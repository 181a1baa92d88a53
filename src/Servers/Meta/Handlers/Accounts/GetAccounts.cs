using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Lists the player's accounts of the requested types, or all accounts if the request names no type.</summary>
sealed class GetAccounts : MetaHandler<GetAccountRequest>
{
    protected override IMessage Handle(MetaCall call, GetAccountRequest request)
    {
        var accounts = call.Players.AccountsOf(call.Player.PlayerId);
        return new GetAccountResponse
        {
            AllAccounts =
            {
                accounts.Where(account => request.AuthTypes.Count == 0 || request.AuthTypes.Contains(account.AuthType)),
            },
        };
    }
}
