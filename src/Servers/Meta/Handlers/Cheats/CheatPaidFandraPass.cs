/*
 * Switches the Paid flag of the player's season on or off directly, without Seasons.OpenPaidTrack,
 * and answers with the season.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

sealed class CheatPaidFandraPass : CheatHandler<BoolValue>
{
    protected override IMessage Handle(MetaCall call, BoolValue request)
    {
        call.Player.FandraPassSeason.Paid = request.Value;
        return call.Player.FandraPassSeason;
    }
}
