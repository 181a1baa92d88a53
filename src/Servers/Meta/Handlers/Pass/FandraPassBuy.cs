using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Gives the paid pass to testers only, since this request involves no payment. Players buy the pass in the
/// store.</summary>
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
