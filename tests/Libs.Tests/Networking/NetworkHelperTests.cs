/*
 * Checks the small helpers around networking one by one: versions, private addresses, tokens,
 * debug output, request callbacks, error claims, message parsing, settings and address parameters.
 * The tests share no state and, apart from one local UDP socket, need no network. Many cases sit
 * right at a boundary or hold malformed input, where the helpers are expected to give a fixed
 * answer rather than throw.
 */
using System.Buffers.Text;
using System.Collections.Specialized;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Google.Protobuf;
using Kestro.ConfigVersioning;
using Kestro.Json;
using Kestro.Networking;
using Kestro.Networking.Proto;
using Kestro.Protobuf;
using Kestro.WebRequest;
using Newtonsoft.Json;

namespace Kestro.Tests;

public sealed class NetworkHelperTests
{
    /// <summary>
    /// Parts are compared as numbers, so 1.10 is newer than 1.9. A download is needed when just the
    /// last part has grown (17.3 to 17.4), but not when earlier parts differ, as with 1.5.0.
    /// Versions with another server name are not compared, and one with an unreadable part ranks
    /// below any readable one here.
    /// </summary>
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
        // 172.15 and 172.32 lie just outside the private block 172.16 to 172.31. Loopback does not
        // count as private, but link-local fe80 does. "fd1::1" only looks like an fd address: its
        // first group is 0fd1.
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

        // The id is chosen for its encoding: the bits of ">" end up as value 62, which is "-" in
        // the URL alphabet and "+" in the ordinary one. The 29 bytes also give 39 characters
        // without padding, so the reader must cope with both.
        var payload = Base64Url.EncodeToString(Encoding.UTF8.GetBytes("""{"id":"?>~","exp":1700000000}"""));
        Assert.Equal(DateTime.UnixEpoch.AddSeconds(1_700_000_000), TokenHelper.GetExpDateFromToken($"a.{payload}.c"));
        // Missing parts, bad characters, no expiry and JSON that was cut short all give MinValue,
        // so callers see a token that expired long ago and no exception.
        foreach (var token in (string[])["", "a", "a.*.c", "a.e30.c", $"a.{payload[..^8]}.c"])
            Assert.Equal(DateTime.MinValue, TokenHelper.GetExpDateFromToken(token));
    }

    [Fact]
    public void Logged_messages_keep_secrets()
    {
        // The secret sits one level down in a nested token, so hiding it must reach inner
        // messages; the purchase request below has its own at the top level.
        var text = new LoginRequest
        {
            Version = 3,
            ExtData = "seen",
            PrimaryAuthToken = new() { Type = AuthType.Device, Data = "hidden" },
        }.ToDebugJson();
        Assert.Contains("seen", text);
        Assert.DoesNotContain("hidden", text);
        Assert.DoesNotContain("hidden", new pexaDTO.MakePurchaseRequest { Data = "hidden" }.ToDebugJson());
    }

    [Fact]
    public void A_request_forgets_one_callback_at_a_time_and_counts_it()
    {
        // The callbacks are only compared, never run; the second would throw if it were called.
        Action<NetworkEvent> first = _ => { },
            second = _ => throw new InvalidOperationException();
        var request = new RequestObject("x", first + second, null);
        var counter = new int[2];
        // One call removes one callback and counts it at its place in the given list. Here the
        // first goes, at index 1, although it is listed last, and false says that another remains.
        // The next call removes the second, at index 0, and returns true because none is left.
        Assert.False(request.DeleteDelegates([second, first], counter));
        Assert.Equal([0, 1], counter);
        Assert.True(request.DeleteDelegates([second, first], counter));
        Assert.Equal([1, 1], counter);
    }

    [Fact]
    public void An_error_stays_unhandled_until_someone_claims_it()
    {
        // The last argument names the errors that callers of this command are expected to deal
        // with.
        var command = new NetworkProtocolRequestDefinition(
            "buy",
            null,
            null,
            null,
            [nameof(RequestErrorCode.ServerOverload), nameof(ClientRequestError.ClientTimeout)]
        );
        var answer = new NetworkEvent(null, 206, "busy", 5, null, command, new TestClient.Errors());
        Assert.Equal("Server Request Error", answer.ErrorTypeAsString());
        // Claiming strikes a name off the unhandled list even if it is not the error that
        // occurred, but true is returned only for the one that did. So the timeout is gone from
        // the list while the overload stays open.
        Assert.False(answer.HandleErrors(ClientRequestError.ClientTimeout, ClientRequestError.ClientCanceled));
        Assert.Equal([nameof(RequestErrorCode.ServerOverload)], answer.UnhandledErrors);
        Assert.False(answer.WasErrorHandled);
        Assert.True(answer.HandleErrors(RequestErrorCode.ServerOverload, ClientRequestError.ClientCanceled));
        Assert.True(answer.WasErrorHandled);
        Assert.Empty(answer.UnhandledErrors);
        // A code without a name in the enum gives an empty string, not null or an exception.
        Assert.Equal(
            (nameof(ClientRequestError.ClientCanceled), ""),
            (NetworkEvent.GetEnumKey<ClientRequestError>(-102), NetworkEvent.GetEnumKey<ClientRequestError>(-5))
        );
    }

    [Fact]
    public void Messages_are_read_from_bytes_in_any_form()
    {
        var sent = new Timestamp { Value = 700 };
        var bytes = sent.ToBinary();
        // The extra byte at each end must not be read, which shows that offset and count are
        // respected and not just the underlying array.
        var slice = new ArraySegment<byte>([1, .. bytes, 1], 1, bytes.Length);
        var merged = new Timestamp();
        merged.MergeFrom(slice);
        IMessage?[] read =
        [
            merged,
            sent.SafeClone(),
            IMessageExtensions.FromBinary(bytes, typeof(Timestamp)),
            IMessageExtensions.FromBinary<Timestamp>(bytes),
            IMessageExtensions.FromBinary<Timestamp>(slice.Array!, slice.Offset, slice.Count),
            IMessageExtensions.FromBinary<Timestamp>(sent.ToArraySegment()),
            IMessageExtensions.FromBinary<Timestamp>(ByteString.CopyFrom(bytes)),
            IMessageExtensions.FromBinary<Timestamp>(new CodedInputStream(bytes)),
        ];
        Assert.All(read, message => Assert.Equal(sent, message));
    }

    [Fact]
    public void Settings_answer_for_what_they_do_not_name()
    {
        var config = JsonConvert.DeserializeObject<NetworkSettings.Config>(
            """
            {
              "DefaultRequestTimeout": 4000, "Timeouts": { "ping": 1500 },
              "HttpRequestTimeout": { "config": 1500 }, "RequestUIEnabled": { "ping": false }
            }
            """
        )!;
        // Command timeouts are given in milliseconds and returned in seconds. Names are
        // case-sensitive, so "PING" falls back to the default of 4.
        Assert.Equal((1.5f, 4f), (config.GetTimeoutForCmd("ping"), config.GetTimeoutForCmd("PING")));
        // HTTP timeouts are whole seconds, so 1500 ms becomes 1; an unnamed request gets 60.
        Assert.Equal((1, 60), (config.GetHttpRequestTimeout("config"), config.GetHttpRequestTimeout("other")));
        Assert.Equal((false, true), (config.IsRequestUIEnabled("ping"), config.IsRequestUIEnabled("buy")));
        Assert.Equal("0.0.0.0.0-unknown", new NetworkSettings().getCurrentVersion().Full);
        // A "\r\n" pair is one break, while "\r\r" is two with an empty entry between them. The
        // break at the end leaves an empty last entry.
        Assert.Equal(["a", "b", "", "c", ""], new IgnoredIdContainer("a\r\nb\r\rc\n").Ids);
    }

    [Fact]
    public void Local_addresses_come_once_and_with_the_port()
    {
        // Port 0 lets the system pick a free one, which is read back to compare with the port in
        // the listed addresses.
        using var client = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var port = ((IPEndPoint)client.Client.LocalEndPoint!).Port;
        var addresses = NetworkUtils.GetAllLocalIPs(client, null).ToList();
        Assert.All(addresses, address => Assert.Equal(port, IPEndPoint.Parse(address).Port));
        Assert.Distinct(addresses);
    }

    [Fact]
    public void Parameters_of_an_address_keep_their_order_and_are_escaped()
    {
        var parameters = new NameValueCollection
        {
            { "b", "1" },
            { "a", "x&y" },
            { "b", "2" },
        };
        // The collection gathers values under their key, so both values of "b" come at the place
        // of the first, ahead of "a". The "&" inside a value must be escaped or it would start a
        // new parameter.
        Assert.Equal("?b=1&b=2&a=x%26y", parameters.ToQueryString());
        // The address already has a query, so the parameters are joined on with "&" instead of a
        // second "?".
        Assert.Equal("http://x/?q=1&b=1&b=2&a=x%26y", "http://x/?q=1".AddUrlParameters(parameters));
    }
}
