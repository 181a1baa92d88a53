/*
 * Tests who gets into the server and who is put out: linked accounts, erased profiles, bans,
 * maintenance, other protocol versions, stalled connections and failing scripts. Pip is a client
 * that already has a player, and LogIn opens further sessions by device name. Bans and erasure
 * follow Server.Clock, which the tests move by hand, while the silent sockets wait in real time.
 * Tests that need other options start a second server with its own database.
 */
using System.Net.Sockets;
using System.Security.Cryptography;
using Google.Protobuf.WellKnownTypes;
using Kestro.Networking.Proto;
using Pexa.Meta.Network;
using Pexa.Servers;
using pexaDTO;
using static Pexa.Meta.Network.MSP.Request;
using CommonError = Kestro.Networking.Proto.RequestErrorCode;

namespace Kestro.Tests;

public sealed class LoginTests : ServerTest
{
    /// <summary>
    /// Each call is a login of its own, so it also sets off what a login does, such as erasing a
    /// profile that is due.
    /// </summary>
    bool HasPlayer(string device) => LogIn(device).Event<JoinZoneEvent>(MSP.Event.JOIN_ZONE).PlayerExists;

    [Fact]
    public void A_linked_account_brings_its_player_to_another_device_and_nobody_elses()
    {
        var token = new AuthToken { Type = AuthType.Quorl, Data = "test:Ann" };
        Pip.Do(LINK_ACCOUNT, new LinkAccountRequest { PlayerId = Pip.Id, Token = token });
        var second = new LinkAccountRequest
        {
            PlayerId = Pip.Id,
            Token = new() { Type = AuthType.Quorl, Data = "test:Bob" },
        };
        Assert.Equal((int)pexaDTO.RequestErrorCode.AccountOfSameTypeLinked, Pip.Try(LINK_ACCOUNT, second));

        var laptop = LogIn("laptop").Create("Newcomer");
        // The laptop has a player of its own, and this token is not linked to Pip, so naming Pip's
        // id is refused. With the linked token the same request succeeds below and moves the
        // laptop to Pip.
        Assert.Equal((int)quibDTO.RequestErrorCode.NotEnoughPermissions, laptop.Try(LINK_ACCOUNT, second));
        Assert.Equal(
            "Pip",
            laptop.Ask<GetAccountStatusResponse>(GET_ACCOUNT_STATUS, token).Taken.ShortPlayer.DisplayName
        );
        laptop.Do(LINK_ACCOUNT, new LinkAccountRequest { PlayerId = Pip.Id, Token = token });
        Assert.Equal(KickReason.AnotherSessionLogin, Pip.Event<KickEvent>(MSP.Event.KICK).Reason);
        Assert.Equal(Pip.Id, LogIn("laptop").GetPlayer().PlayerId);
    }

    [Fact]
    public void A_profile_is_erased_at_the_first_login_after_its_date()
    {
        Pip.Do(SCHEDULE_PROFILE_ERASE);
        Server.Clock.Advance(TimeSpan.FromDays(6));
        Assert.True(HasPlayer("pip"));
        // 6 + 2 = 8 days have now passed. The profile outlived day 6, and the login made then did
        // not call off the erasure.
        Server.Clock.Advance(TimeSpan.FromDays(2));
        Assert.False(HasPlayer("pip"));
        Assert.Null(Server.FindPlayer(Pip.Id));
    }

    [Fact]
    public void Bans_maintenance_and_other_protocol_versions_keep_players_out()
    {
        Server.Ban(Pip.Id, "fish", TimeSpan.FromHours(1));
        Assert.Equal("fish", Pip.Event<quibDTO.BanEventData>(MSP.Event.BAN_EVENT).Reason);
        Assert.InRange(LogIn("pip").Event<quibDTO.BanEventData>(MSP.Event.BAN_EVENT).MillisLeft, 1, 3_600_000);
        // The full hour has to pass, or the ban would still stop the logins below.
        Server.Clock.Advance(TimeSpan.FromHours(1));

        Server.SetMaintenance(true);
        LogIn("pip").Event<Empty>(MSP.Event.SERVER_UNDER_MAINTENANCE);
        Server.SetMaintenance(false);
        Assert.True(HasPlayer("pip"));

        using var future = new BareClient(Server, version: 999);
        Assert.Equal((int)CommonError.InvalidClientServerProtocolVersion, future.LoginError);
    }

    [Fact]
    public void Silent_connections_are_dropped_and_keep_nobody_out()
    {
        // ToList opens the 100 connections now and only once, as Select is lazy. The timeout makes
        // a read fail after a minute instead of hanging.
        var silent = Enumerable
            .Range(0, 100)
            .Select(_ => new TcpClient("127.0.0.1", Server.Port) { ReceiveTimeout = 60_000 })
            .ToList();
        Assert.False(HasPlayer("late"));
        Pip.Do(PING);
        // ReadByte gives -1 when the other side has closed the connection.
        Assert.Equal(-1, silent[0].GetStream().ReadByte());
        silent.ForEach(client => client.Close());
        for (var i = 0; i < 64; i++)
            LogIn($"silent {i}");
        Assert.False(HasPlayer("later"));

        using var impatient = new MetaServer(
            Box.PathOf("other.db"),
            0,
            new() { LoginTimeout = TimeSpan.FromMilliseconds(50) }
        );
        using var slow = new TcpClient("127.0.0.1", impatient.Port) { ReceiveTimeout = 60_000 };
        Assert.Equal(-1, slow.GetStream().ReadByte());
    }

    [Fact]
    public void Who_reads_no_answers_is_dropped()
    {
        // Random bytes hardly compress, and 11,000 of them make 14,668 Base64 characters.
        var noise = Convert.ToBase64String(RandomNumberGenerator.GetBytes(11_000));
        Pip.Do(SET_SETTINGS, new quibDTO.SetSettingsRequest { UserSettings = { ["lang"] = noise } });
        // Pip reads no answers here, and rounds of 100 requests repeat until sending throws
        // because the connection is gone.
        Box.Until(() => Record.Exception(() => Ask(times: 100)) != null);

        void Ask(int times)
        {
            for (var i = 0; i < times; i++)
                Pip.Send(GET_PLAYER);
        }
    }

    [Theory]
    [InlineData("function isNameAllowed() { throw new Error('oops'); }")]
    [InlineData("function isNameAllowed() { while (true); }")]
    public void A_broken_rule_fails_its_request_by_name_and_the_server_goes_on(string script)
    {
        // main.js names a.js as the one script to load, and a.js gets the broken rule.
        var options = new MetaOptions { ReadScript = name => name == "main.js" ? "var main = ['a.js'];" : script };
        using var broken = new MetaServer(Box.PathOf("other.db"), 0, options);
        using var client = new BareClient(broken);
        Assert.Equal((int)CommonError.Error, client.Try(CREATE_PLAYER));
        Assert.Contains("isNameAllowed failed", Assert.Single(Box.Logged(Engine.Hosting.LogLevel.Error)));
        client.Do(PING);
    }
}
