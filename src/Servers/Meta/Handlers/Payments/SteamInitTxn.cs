using Google.Protobuf;
using Kestro.Steam;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Only checks the product: there is no store on this machine that could go on with the purchase.</summary>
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
