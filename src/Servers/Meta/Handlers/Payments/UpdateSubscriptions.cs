using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class UpdateSubscriptions : MetaHandler<Empty>
{
    protected override IMessage Handle(MetaCall call, Empty request) =>
        new UpdateSubscriptionsResponse
        {
            Subscriptions = call.Player.Purchases.Subscriptions,
            PurchaseDependent = Store.Dependent(call.Player),
        };
}
