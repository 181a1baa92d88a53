using Google.Protobuf;
using Kestro.UmoneyPayment;

namespace Pexa.Servers.Handlers;

sealed class UmoneyCreatePayment : MetaHandler<UMoneyPaymentCreateRequest>
{
    protected override IMessage Handle(MetaCall call, UMoneyPaymentCreateRequest request) =>
        new UmoneyPaymentCreateResponse { ConfirmationUrl = call.Server.Payments.Open(call, request.PurchaseId) };
}
