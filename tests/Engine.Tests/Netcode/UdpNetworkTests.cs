using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Engine.Hosting;
using Engine.Netcode;

namespace Engine.Tests;

public class UdpNetworkTests
{
    sealed class Listener : ITransportListener
    {
        public List<string> Tickets { get; } = [];

        public void OnOpened(int link, string ticket) => Tickets.Add(ticket);

        public void OnPacket(int link, ReadOnlySpan<byte> packet, bool isReliable) { }

        public void OnClosed(int link, DisconnectReason reason) { }
    }

    [Theory]
    [InlineData("an invitation's secret")]
    [InlineData("")]
    public void A_link_opens_once_on_each_end_and_only_the_server_gets_the_ticket(string ticket)
    {
        var network = new UdpNetwork();
        using var server = network.Listen(new IPEndPoint(IPAddress.Loopback, 0));
        using var client = network.Connect(new IPEndPoint(IPAddress.Loopback, server.Port), ticket);
        var atServer = new Listener();
        var atClient = new Listener();

        while (atClient.Tickets.Count == 0 && network.Now < 10)
        {
            server.Poll(atServer);
            client.Poll(atClient);
            Thread.Sleep(1);
        }
        server.Poll(atServer);

        Assert.Equal([ticket], atServer.Tickets);
        Assert.Equal([""], atClient.Tickets);
    }

    [Fact]
    public void Packets_that_make_no_sense_are_counted_in_the_log_and_not_listed()
    {
        var lines = new ConcurrentQueue<string>();
        Log.Written += Keep;
        var network = new UdpNetwork();
        using var server = network.Listen(new IPEndPoint(IPAddress.Loopback, 0));
        using var stranger = new UdpClient();

        while (lines.Count < 2 && network.Now < 10)
        {
            stranger.Send([0xff, 0xff, 0xff, 0xff], new IPEndPoint(IPAddress.Loopback, server.Port));
            Thread.Sleep(1);
        }
        Log.Written -= Keep;

        Assert.Equal(2, lines.Count);
        Assert.Contains("(10 times so far)", lines.Last());

        void Keep(LogLine line)
        {
            if (line.Message.Contains("match socket"))
                lines.Enqueue(line.Message);
        }
    }
}
