using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>This request pays nothing, so only testers get the pass by it. Players get it from the store.</summary>
sealed class FandraPassBuy : MetaHandler<FandraPassBuyRequest>
{
    protected override IMessage? Handle(MetaCall call, FandraPassBuyRequest request)
    {
        MetaError.Unless(
            call.Server.IsTester && !call.Player.FandraPassSeason.Paid,
            RequestErrorCode.FandraPassInvalid
        );
        Seasons.OpenPaidTrack(call, request.Plus);
        return null;
    }
}
