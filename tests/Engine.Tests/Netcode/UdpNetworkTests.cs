using System.Net;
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
}
