using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class GetFandraPass : MetaHandler<Empty>
{
    protected override IMessage Handle(MetaCall call, Empty request)
    {
        var response = new FandraPassRefreshResponse();
        if (Seasons.StartDay(call) is { } passRewards)
            response.OrdersAppeared.Add(passRewards);

        // At the end of a day, clients ask for the pass but not for the quests. The quests are sent as an event if they
        // change.
        Quests.StartDay(call, out var questRewards);
        if (questRewards != null)
            response.OrdersAppeared.Add(questRewards);
        response.CurrentSeason = call.Player.FandraPassSeason;
        return response;
    }
}
