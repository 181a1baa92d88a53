using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class GetFandraPass : MetaHandler<Empty>
{
    protected override IMessage Handle(MetaCall call, Empty request)
    {
        var response = new FandraPassRefreshResponse();
        if (Seasons.StartDay(call) is { } leftOver)
            response.OrdersAppeared.Add(leftOver);

        // Clients ask for the pass when a day ends, but not for the quests; those are pushed if they change.
        Quests.StartDay(call);
        response.CurrentSeason = call.Player.FandraPassSeason;
        return response;
    }
}
