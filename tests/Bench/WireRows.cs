/*
 * Measures the network layer at two depths. One row runs packets through the encoder and the
 * decoder in memory, next to plain copying and deflating of the same bytes. The other starts a
 * meta server in this process, logs a client in and sends it one ping after the other. That client
 * needs its login and protocol supplied, which the two small classes at the end do. The loopback
 * row runs its own frames, since an answer is only noticed while the connection is updated.
 */
using System.IO.Compression;
using Carrow;
using CarrowmoorDTO;
using Engine.Hosting;
using Google.Protobuf;
using Kestro.Networking;
using Kestro.Networking.Proto;
using Newtonsoft.Json.Linq;
using Pexa.Servers;

namespace Pexa.Bench;

static class WireRows
{
    /// <summary>
    /// Threshold is a body size in bytes. The encoder gets the same number that the plain side uses
    /// to choose between copying and deflating, so both sides compress the same packets.
    /// </summary>
    const int Threshold = 256,
        Requests = 10_000;

    /// <summary>Measures writing and reading small and large envelopes, against the copying and compressing that can't
    /// be avoided.</summary>
    [Row]
    static void Frames(Measure measure)
    {
        // The fixed seed gives the same bytes in each run, which keeps the results comparable.
        var random = new Random(1);
        // Every fourth packet is large: of the 40, 10 carry 20,000 bytes and 30 carry 60, so both
        // sides of the threshold are used. The bytes stay below 40, which leaves deflate something
        // to gain. ToArray matters, as a lazy query would draw new random bytes each time it is
        // read.
        var packets = Enumerable
            .Range(0, 40)
            .Select(i => new ClientToServer
            {
                Id = i + 1,
                Cmd = "set_var",
                Load = ByteString.CopyFrom([
                    .. Enumerable.Range(0, i % 4 == 0 ? 20_000 : 60).Select(_ => (byte)random.Next(40)),
                ]),
            })
            .ToArray();
        var bodies = packets.Select(packet => packet.ToByteArray()).ToArray();
        var encoder = new PacketEncoder(1_000_000, 2048);
        var decoder = new PacketDecoder(2048, 2048);
        var stream = new MemoryStream();
        var other = new MemoryStream();
        // 65,536 bytes hold the largest body, which is 20,000 bytes of load and a few for the
        // other fields.
        var temp = new byte[1 << 16];
        measure.Compare(
            "frames written and read",
            packets.Length,
            () =>
            {
                foreach (var packet in packets)
                {
                    // The streams are emptied and used again, so after the first round their
                    // buffers need not grow and the timing is about the frames.
                    stream.SetLength(0);
                    encoder.Write(packet, stream, Threshold);
                    stream.Position = 0;
                    decoder.Read(stream, ClientToServer.Parser);
                }
            },
            "copy and deflate",
            () =>
            {
                foreach (var body in bodies)
                {
                    other.SetLength(0);
                    if (body.Length < Threshold)
                        other.Write(body);
                    else
                        using (var deflate = new DeflateStream(other, CompressionMode.Compress, true))
                            deflate.Write(body);
                    other.Position = 0;
                    if (body.Length < Threshold)
                        other.ReadExactly(temp, 0, body.Length);
                    else
                        using (var inflate = new DeflateStream(other, CompressionMode.Decompress, true))
                            inflate.ReadExactly(temp, 0, body.Length);
                }
            },
            2
        );
    }

    /// <summary>Measures requests over the loopback address, one after the other. Each answer arrives on the main
    /// thread.</summary>
    [Row]
    static void Requests_over_loopback(Measure measure)
    {
        Log.Quiet = true;
        var folder = Directory.CreateTempSubdirectory("pexa-bench-");
        using var host = new GameHost();
        using (var server = new MetaServer(Path.Combine(folder.FullName, "meta.db"), 0))
        {
            var ping = new ServerRequest("PING");
            var joined = new ServerEvent("JOIN_ZONE");
            var commands = new NetworkProtocolDefinitionContainer<ServerRequest, ServerEvent>();
            commands.Define(ping, typeof(Timestamp), typeof(PingResponse));
            commands.Define(joined, typeof(JoinZoneEvent));
            var connection = new SFSConnection<NetworkProtocolDefinitionContainer<ServerRequest, ServerEvent>>(
                commands,
                new NetworkEventFactory(null)
            )
            {
                Protocol = new Protocol(),
                Data = new(new Someone()),
                Version = (int)pexaDTO.Constants.CurrentVersion,
                TCPPort = server.Port,
            };
            // The login can only be asked for once the connection stands, so the listener is added
            // before connecting.
            connection.OnConnectionEvent.addEventListener(ConnectionEvent.CONNECTION, _ => connection.RequestLogin());
            connection.Connect();
            var isIn = false;
            // The first event from the server, whichever it is, counts as being in, and only then
            // do the pings start.
            connection.OnServerEvent.addAnyListener(_ => isIn = true);
            RunUntil(() => isIn);
            measure.Holds(
                $"{Requests} requests and answers over loopback",
                () =>
                {
                    for (var i = 0; i < Requests; i++)
                    {
                        // Declared inside the loop, so each request has a flag of its own and a
                        // late answer can't end the wait for another one.
                        var answered = false;
                        connection.send("ping", new Timestamp { Value = i }, 10, _ => answered = true);
                        RunUntil(() => answered);
                    }
                },
                100_000
            );
            connection.Disconnect();

            // Updates the connection and runs empty frames until the condition holds. The deadline
            // is set anew for each wait, so 10 seconds apply to one answer and not to the whole
            // row.
            void RunUntil(Func<bool> isSo)
            {
                var deadline = Environment.TickCount64 + 10_000;
                while (!isSo())
                {
                    if (Environment.TickCount64 > deadline)
                        throw new TimeoutException("The meta server does not answer.");
                    connection.Update();
                    host.RunFrame(0);
                }
            }
        }
        // The server keeps its database in this folder, so it is ended before the folder is
        // deleted.
        folder.Delete(true);
    }

    sealed class Someone : IAuthManager
    {
        public string Login => "bench";

        public void Clear() { }
    }

    /// <summary>
    /// Fills in just the version and the password data. The password is derived from the session
    /// token and the device ID, and the other arguments are left unused.
    /// </summary>
    sealed class Protocol : SFSProtocol
    {
        public override LoginRequest GetLoginRequest(
            string? sessionToken,
            string deviceID,
            int version,
            JObject? extraData,
            string[]? ignoredSystemIds
        ) =>
            new()
            {
                Version = version,
                PrimaryAuthToken = getPrimaryAuthData(deviceID, CreateAuthPassword(sessionToken, deviceID)),
            };
    }
}
