using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Players of this machine have no other accounts.</summary>
sealed class GetAccounts : MetaHandler<GetAccountRequest>
{
    protected override IMessage Handle(MetaCall call, GetAccountRequest request) => new GetAccountResponse();
}
