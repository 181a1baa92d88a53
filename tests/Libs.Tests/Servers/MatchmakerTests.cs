/*
 * Tests matchmaking from joining a queue to the port of the running match, and the echo that
 * clients use to probe a region. A join returns a ticket, and the outcome comes later as an event,
 * which Outcome reads. The first test moves the server's clock to let the search finish.
 */
using System.Net;
using System.Net.Sockets;
using Engine.Netcode;
using Pexa.Meta.Network;
using Pexa.Servers;
using pexaDTO;
using static Pexa.Meta.Network.MSP.Request;

namespace Kestro.Tests;

public class MatchmakerTests : ServerTest
{
    static readonly MatchmakingJoinRequest Blitz = new() { QueueInfo = new() { QueueName = "blitz" } };

    static MatchmakingStatusUpdate Outcome(BareClient client) =>
        client.Event<MatchmakingStatusUpdate>(MSP.Event.MATCHMAKER_UPDATE);

    [Fact]
    public void Those_in_one_queue_get_one_match_and_a_ticket_that_was_left_gets_none()
    {
        var friend = LogIn("friend").Create("Gulp");
        var quitter = LogIn("quitter").Create("Nana");
        var ticket = Pip.Ask<MatchmakingJoinResponse>(MATCHMAKING_JOIN, Blitz);
        quitter.Do(MATCHMAKING_JOIN, Blitz);
        friend.Do(MATCHMAKING_JOIN, Blitz);
        quitter.Do(MATCHMAKING_LEAVE);
        // Drops the events received up to now, so that the check for none below covers only the
        // time after leaving.
        quitter.TakeEvents();
        Server.Clock.Advance(TimeSpan.FromSeconds(10));

        var own = Outcome(Pip);
        var others = Outcome(friend).Found;
        Assert.Equal((ticket.TicketId, ticket.TicketSecret), (own.TicketId, own.Found.TicketSecret));
        // One port means one match, but each player gets a secret of their own.
        Assert.Equal(own.Found.Port, others.Port);
        Assert.NotEqual(own.Found.TicketSecret, others.TicketSecret);
        Assert.Empty(quitter.TakeEvents());
        // Listening fails because the match already holds this port.
        Assert.Throws<IOException>(() => new UdpNetwork().Listen(new IPEndPoint(IPAddress.Loopback, others.Port)));
    }

    [Fact]
    public void A_search_fails_when_no_more_matches_may_run()
    {
        using var busy = new MetaServer(Box.PathOf("busy.db"), 0, new MetaOptions { MaxMatches = 0 });
        using var client = new BareClient(busy).Create();
        client.Do(MATCHMAKING_JOIN, Blitz);
        Assert.NotNull(Outcome(client).Failed);
        // A request without QueueInfo names no queue.
        Assert.Equal(
            (int)RequestErrorCode.MatchmakerInvalidRequest,
            client.Try(MATCHMAKING_JOIN, new MatchmakingJoinRequest())
        );
    }

    [Fact]
    public void The_one_region_answers_a_probe()
    {
        var region = Assert.Single(Pip.Ask<MatchmakerQosService>(GET_QOS_ENDPOINTS).Servers);
        using var probe = new UdpClient { Client = { ReceiveTimeout = 30_000 } };
        // The address is first the target, then Receive overwrites it with the sender's.
        var echo = IPEndPoint.Parse(region.Endpoints[0]);
        probe.Send([1, 2, 3], echo);
        Assert.Equal([1, 2, 3], probe.Receive(ref echo));
    }
}
