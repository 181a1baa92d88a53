/*
 * Fixes the byte form of network traffic at two levels: the frames made by PacketEncoder and read
 * by PacketDecoder, and the protobuf messages inside them. Frames are checked for their exact
 * first bytes, for a full round trip, and for refusal when they are too large or damaged. PacketOf
 * supplies envelopes of an exact size, which the frame header cases depend on. The message samples
 * are compared in both directions.
 */
using System.IO.Compression;
using Carrow;
using CarrowmoorDTO;
using Google.Protobuf;
using pexaDTO;

namespace Kestro.Tests;

public sealed class FrameTests
{
    /// <summary>
    /// In the first byte, 1 marks a one-byte length and 2 a compressed body. Size 255 fits one byte
    /// (01 FF), while 256 needs four, lowest byte first (00 then 00 01 00 00). A packet as large as
    /// the threshold is compressed: 256 at 256 gives 03, both marks, since the zeros shrink below
    /// 256 bytes. 1,000,000 is 0F4240 in hex, hence 40 42 0F 00.
    /// </summary>
    [Theory]
    [InlineData(0, 256, "01 00")]
    [InlineData(255, 1000, "01 FF")]
    [InlineData(256, 1000, "00 00 01 00 00")]
    [InlineData(255, 256, "01 FF")]
    [InlineData(256, 256, "03")]
    [InlineData(1_000_000, 1_000_001, "00 40 42 0F 00")]
    public void Frames_are_as_short_as_they_can_be_and_come_back(int size, int threshold, string start)
    {
        var frames = new MemoryStream();
        var encoder = new PacketEncoder(1_000_000, 16);
        var packet = PacketOf(size);
        encoder.Write(packet, frames, threshold);
        // A second frame right behind the first shows that encoder and decoder carry nothing over,
        // and that reading stops exactly at the end of a frame.
        encoder.Write(packet, frames, threshold);
        var expected = Convert.FromHexString(start.Replace(" ", ""));
        Assert.Equal(expected, frames.ToArray()[..expected.Length]);

        frames.Position = 0;
        var decoder = new PacketDecoder(16, 7);
        for (var i = 0; i < 2; i++)
            Assert.Equal(packet, decoder.Read(frames, ClientToServer.Parser));
        // A stream that ends between frames is reported by an exception, not by an empty packet.
        Assert.Throws<EndOfStreamException>(() => decoder.Read(frames));
    }

    [Fact]
    public void What_is_too_big_is_refused_on_both_sides()
    {
        var frames = new MemoryStream();
        Assert.Contains(
            "1000001",
            Assert
                .Throws<InvalidOperationException>(() =>
                    new PacketEncoder(1_000_000, 16).Write(PacketOf(1_000_001), frames, 256)
                )
                .Message
        );
        // The size is checked before anything is written, so a refused packet leaves no half frame
        // in the stream.
        Assert.Equal(0, frames.Length);

        // The first frame has a mark that valid frames above do not use. The next two claim
        // lengths of -1 and of int.MaxValue with no body behind them. The last is small on the
        // wire but unpacks far beyond the limit of 1 << 20 bytes.
        foreach (
            var frame in (byte[][])
                [
                    [4],
                    [0, 0xFF, 0xFF, 0xFF, 0xFF],
                    [0, 0xFF, 0xFF, 0xFF, 0x7F],
                    Bomb(),
                ]
        )
            Assert.ThrowsAny<Exception>(() => new PacketDecoder(16, 2048, 1 << 20).Read(new MemoryStream(frame)));

        // 64 MB of zeros in 64 kB.
        static byte[] Bomb()
        {
            var body = new MemoryStream();
            // The deflate stream has to be closed before the length is taken, as closing writes
            // its last bytes; the final argument keeps body open for that.
            using (var deflate = new DeflateStream(body, CompressionLevel.Fastest, true))
                deflate.Write(new byte[64 << 20]);
            return [2, .. BitConverter.GetBytes((int)body.Length), .. body.ToArray()];
        }
    }

    [Fact]
    public void Damaged_frames_are_only_refused()
    {
        var frames = new MemoryStream();
        var encoder = new PacketEncoder(1_000_000, 16);
        // The sizes cover a one-byte length, a four-byte length and, above the threshold of 1000,
        // a compressed body.
        foreach (var size in (int[])[20, 300, 2000])
            encoder.Write(PacketOf(size), frames, 1000);
        // One decoder reads all the damaged inputs, so a refused frame must not spoil the ones
        // after it.
        var decoder = new PacketDecoder(2048, 2048);
        Mutations.Feed(
            frames.ToArray(),
            10_000,
            input =>
            {
                var stream = new MemoryStream(input);
                try
                {
                    // Only an exception ends this loop. Even an undamaged input gets there, since
                    // EndOfStreamException is an IOException. Any other type escapes and fails the
                    // test.
                    while (true)
                        decoder.Read(stream);
                }
                catch (Exception error) when (error is IOException or InvalidOperationException or InvalidDataException)
                {
                    // The reader refuses the data, so a real connection would be closed now.
                }
            }
        );
    }

    /// <summary>Messages that other programs have written must stay readable, so their bytes are fixed.</summary>
    public static TheoryData<IMessage, string> Samples =>
        new()
        {
            {
                new ClientToServer { Id = 7, Cmd = "ping" },
                "0807120470696E67"
            },
            {
                new Kestro.Offline.Proto.OfflineRequestData { RequestID = 1 },
                "0801"
            },
            {
                new GetAccountRequest
                {
                    // Repeated enums are packed: field 1, a length of 2, then the values 14 and 3
                    // as one byte each.
                    AuthTypes = { Kestro.Networking.Proto.AuthType.Quorl, Kestro.Networking.Proto.AuthType.GooglePlay },
                },
                "0A020E03"
            },
            {
                new CheatPlayerProgress { EarnStylePoints = 0 },
                "0A00"
            },
            {
                new ClaimOrtellPathRewardRequest { SingleReward = 0 },
                "0800"
            },
            {
                new ConfirmAdRequest
                {
                    // The zero is set on purpose: it is written as an empty field (22 00), so it
                    // stays distinct from a quest id that was never given. The empty button
                    // likewise survives as 0A 00.
                    QuestId = 0,
                    Gacha = new AdGacha { Button = new() },
                },
                "22002A020A00"
            },
            {
                new Quest { Done = true },
                "2801"
            },
            {
                new PlayerCustomization { VictoryTaunt = -1 },
                "20FFFFFFFFFFFFFFFFFF01"
            },
            {
                new SocialProfile { Statistic = new() },
                "3200"
            },
            {
                new Player { Permissions = (int)quibDTO.Permission.Cheater, FreeOffers = new() },
                "188080808004FA0200"
            },
            {
                new quibDTO.BanEventData { MillisLeft = -1 },
                "18FFFFFFFFFFFFFFFFFF01"
            },
            {
                new Pexa.Server.Dto.BattleInitRequest { Players = { 1, 300 } },
                "1A0301AC02"
            },
        };

    /// <summary>
    /// Both directions are needed, as a field that is set but lost would show in the bytes, and one
    /// misread in the comparison. Numbers are varints: 300 becomes AC 02, and -1 takes ten bytes.
    /// </summary>
    [Theory]
    [MemberData(nameof(Samples))]
    public void Messages_keep_their_form_on_the_wire(IMessage message, string bytes)
    {
        Assert.Equal(bytes, Convert.ToHexString(message.ToByteArray()));
        Assert.Equal(message, message.Descriptor.Parser.ParseFrom(Convert.FromHexString(bytes)));
    }

    /// <summary>Returns an envelope of exactly this size.</summary>
    static ClientToServer PacketOf(int size)
    {
        // The field's tag and length take room too, so the load starts at the full size and
        // shrinks until the whole fits. For size 0 the empty packet already matches and the loop
        // does not run. The size must be reachable: if no load hits it, the count falls below zero
        // and creating the array throws.
        var packet = new ClientToServer();
        for (var load = size; packet.CalculateSize() != size; load--)
            packet.Load = ByteString.CopyFrom(new byte[load]);
        return packet;
    }
}
