using System.Buffers.Text;
using System.Net;
using System.Text;
using Kestro.ConfigVersioning;
using Kestro.Json;
using Kestro.Networking;
using Kestro.Networking.Proto;

namespace Kestro.Tests;

public sealed class NetworkHelperTests
{
    [Theory]
    [InlineData("1.4.2.17.3-main", "1.4.2.17.4-main", true, true)]
    [InlineData("1.4.2.17.3-main", "1.4.2.17.3-main", false, false)]
    [InlineData("1.4.2.17.3-main", "1.5.0.1.1-main", true, false)]
    [InlineData("9.9.9.9.9-main", "1.0.0.0.1-test", false, false)]
    [InlineData("1.9.0.1-main", "1.10.0.1-main", true, false)]
    [InlineData("1.2.x.1-main", "0.0.1.1-main", true, false)]
    public void Versions_say_what_to_load(string current, string offered, bool isNewer, bool needsDownload)
    {
        var here = new ConfigVersion(current, null);
        var there = new ConfigVersion(offered, null);
        Assert.Equal(isNewer, ConfigUtil.ConfigVersionGreater(there, here, sameServerOnly: true));
        Assert.Equal(needsDownload, ConfigUtil.NeedConfigDownload(here, there));
    }

    [Fact]
    public void Addresses_and_tokens_are_read()
    {
        foreach (
            var (address, isPrivate) in ((string, bool)[])
                [
                    ("10.1.2.3", true),
                    ("172.15.0.1", false),
                    ("172.31.255.255", true),
                    ("172.32.0.1", false),
                    ("192.168.0.9", true),
                    ("127.0.0.1", false),
                    ("fd12:3456::1", true),
                    ("fe80::1", true),
                    ("fd1::1", false),
                    ("::1", false),
                ]
        )
            Assert.True(isPrivate == IPAddress.Parse(address).IsPrivate(), address);

        var payload = Base64Url.EncodeToString(Encoding.UTF8.GetBytes("""{"id":"?>~","exp":1700000000}"""));
        Assert.Equal(DateTime.UnixEpoch.AddSeconds(1_700_000_000), TokenHelper.GetExpDateFromToken($"a.{payload}.c"));
        foreach (var token in (string[])["", "a", "a.*.c", "a.e30.c", $"a.{payload[..^8]}.c"])
            Assert.Equal(DateTime.MinValue, TokenHelper.GetExpDateFromToken(token));
    }

    [Fact]
    public void Logged_messages_keep_secrets()
    {
        var text = new LoginRequest
        {
            Version = 3,
            ExtData = "seen",
            PrimaryAuthToken = new() { Type = AuthType.Device, Data = "hidden" },
        }.ToDebugJson();
        Assert.Contains("seen", text);
        Assert.DoesNotContain("hidden", text);
    }

    [Fact]
    public void A_request_forgets_one_callback_at_a_time_and_counts_it()
    {
        Action<NetworkEvent> first = _ => { },
            second = _ => throw new InvalidOperationException();
        var request = new RequestObject("x", first + second, null);
        var counter = new int[2];
        Assert.False(request.DeleteDelegates([second, first], counter));
        Assert.Equal([0, 1], counter);
        Assert.True(request.DeleteDelegates([second, first], counter));
        Assert.Equal([1, 1], counter);
    }
}
