using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Delivers a purchase for its receipt. The test store's receipt is a JSON object with the product as
/// "pack_id" and a unique "transaction_id". A server for testers also sells without a receipt.</summary>
sealed class MakePurchase : MetaHandler<MakePurchaseRequest>
{
    const int MaxTransactionIdLength = 128;

    protected override IMessage Handle(MetaCall call, MakePurchaseRequest request)
    {
        if (request.Data == "" && call.Server.IsTester)
            return Store.Buy(call, request.PurchaseId, Guid.NewGuid().ToString("N"));

        var receipt = ClientJson.Parse(request.Data);
        var isForThisProduct = receipt?.Text("pack_id") == Store.Find(call, request.PurchaseId).Product;
        if (
            !isForThisProduct
            || receipt!.Text("transaction_id") is not { Length: > 0 and <= MaxTransactionIdLength } transaction
        )
            throw new MetaError(RequestErrorCode.PurchaseIsNotValid);
        return Store.Buy(call, request.PurchaseId, transaction);
    }
}
