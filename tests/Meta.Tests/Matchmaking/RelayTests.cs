/*
 * Tests the relay by which one player hosts others, and the sign-in that comes with the hosted
 * services. Host and guests talk over a MemoryNetwork and move on only when Update is called, so a
 * test decides the order of the exchange. What a guest sends first is its greeting, which the host
 * turns into an entry of Players or refuses.
 */
using System.Net;
using System.Text;
using Engine.Netcode;
using Pexa.Common.Player;
using Pexa.Matchmaking;
using Pexa.Matchmaking.Hosted;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Tests;

public sealed class RelayTests
{
    [Fact]
    public void A_host_takes_each_player_once_with_their_look_and_nobody_after_the_start()
    {
        var network = new MemoryNetwork();
        using var host = new RelayHost(network, ownPlayerId: 1);
        var address = new IPEndPoint(IPAddress.Loopback, host.Port);
        var look = new PlayerInfo
        {
            Name = "Zed",
            Skin = new Skin
            {
                Id = 3,
                Grade = 1,
                HairColor = 4,
            },
        };

        Assert.True(Joins(2));
        Assert.False(Joins(2));
        // Player 1 is the host, who can not join as a guest; the negative id after it is refused
        // as well.
        Assert.False(Joins(1));
        Assert.False(Joins(-7));
        host.IsClosed = true;
        Assert.False(Joins(3));

        // The single entry shows that the refused attempts left nothing behind and that the look
        // came through the greeting unchanged.
        Assert.Equal([new HostedPlayer(2, look)], host.Players);

        // The three updates are one round trip: the guest greets, the host answers, the guest
        // reads the answer. Without the last one IsConnected would be asked too early.
        bool Joins(long playerId)
        {
            var guest = new RelayGuest(network, address, new HostedPlayer(playerId, look));
            guest.Update();
            host.Update();
            guest.Update();
            return guest.IsConnected;
        }
    }

    /// <summary>
    /// Read answers with null instead of throwing, even for an empty packet or broken JSON. The
    /// last three cases are valid JSON with a usable id, and fail on a missing name, a name of 27
    /// characters and a skin grade of 999.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("[1")]
    [InlineData("{\"PlayerId\":2}")]
    [InlineData("{\"PlayerId\":2,\"Name\":\"a name that is far too long\"}")]
    [InlineData("{\"PlayerId\":2,\"Name\":\"Zed\",\"Skin\":{\"Grade\":999}}")]
    public void What_is_no_greeting_makes_no_guest(string packet) =>
        Assert.Null(RelayGreeting.Read(Encoding.UTF8.GetBytes(packet)));

    [Fact]
    public async Task The_hosted_sign_in_cleans_the_profile_name_and_keeps_its_player()
    {
        var service = new MemoryAuthenticationService();
        var options = new AuthenticationOptions(new AnyPlayer(), () => "local") { ProfileName = "a.b_c-1" };
        var authentication = new EngineAuthentication(service, options);
        Assert.Throws<InvalidOperationException>(() => authentication.LocalPlayer);

        await authentication.SignIn();
        // Taken after the first sign-in, so that a second one which changed the player would show
        // in the comparison below.
        var first = service.PlayerId;
        await authentication.SignIn();

        Assert.Equal(new PlayerProfile("abc-1", first), authentication.LocalPlayer);
    }

    sealed class AnyPlayer : IPlayerIdProvider
    {
        public long PlayerId => 7;
    }
}
