using Google.Protobuf;
using Kestro.Steam;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Checks the product and does nothing else, since there is no store on this machine that could continue the
/// purchase.</summary>
sealed class SteamInitTxn : MetaHandler<InitTxnRequest>
{
    protected override IMessage? Handle(MetaCall call, InitTxnRequest request)
    {
        MetaError.Unless(
            Store.Find(call, request.PurchaseId).Product == request.ProductId,
            RequestErrorCode.PurchaseIsNotValid
        );
        return null;
    }
}
