/*
 * Damages the traffic of one client, or lets it send messages at the wrong time, and checks what
 * becomes of its link and of the match. The constructor gives this client a TappedLine, whose Up
 * and Down functions see the packets to and from the server and return what is passed on. Each
 * test swaps in its own function or sends messages through After. ConnectAgain brings the client
 * back after a failure, so one match can go through several of them.
 */
using System.Buffers.Binary;
using System.Numerics;
using Engine.Entities;
using Engine.Netcode;
using Pexa.Client.Bootstrap;
using Pexa.Client.Network;
using Pexa.Common.GameFlow;
using Pexa.Common.RPC;
using Pexa.Common.RPC.Cheats;
using Pexa.Servers.Match;

namespace Pexa.Tests;

public sealed class BadInputTests : IDisposable
{
    const byte SnapshotPart = 5;

    readonly NetMatch _match = new(new MatchPlan { Level = "toybox", Guests = 2 });
    readonly TappedLine _line;
    readonly ClientMatch _rogue;

    public BadInputTests()
    {
        _match.Hosted.AddClient(new LineQuality());
        _line = new TappedLine(_match.Hosted.NewLine(new()));
        _rogue = _match.Hosted.AddClient(_line, new() { PlayerId = 9 });
    }

    public void Dispose() => _match.Dispose();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Cut_and_flipped_packets_cost_only_their_own_link(bool toServer)
    {
        // The fixed seed makes the choices below come in the same sequence each time.
        var random = new Random(5);
        _match.UntilPlay();
        // Set only now, so that the packets of the joining and loading before play stay whole.
        if (toServer)
            _line.Up = Spoil;
        else
            _line.Down = Spoil;
        var closed = 0;
        _match.Stepped += () =>
        {
            if (_rogue.Failure == null)
                return;
            closed++;
            ConnectAgain();
        };

        _match.Run(40);

        // At least three lost links are demanded, or the test could pass without the damage having
        // had any effect.
        Assert.InRange(closed, 3, int.MaxValue);
        Assert.Equal(State.Game, NetMatch.FlowOf(_match.Client).State);
        Assert.Equal(12, _match.Server.Standings().Count);

        byte[] Spoil(byte[] packet)
        {
            // Of 40 equally likely values, 0 cuts the packet, 1 to 4 flip a single bit, and the
            // other 35 leave it alone. A cut keeps between 0 and Length - 1 bytes, so it takes off
            // at least one and may leave nothing.
            switch (random.Next(40))
            {
                case 0:
                    return packet[..random.Next(packet.Length)];
                case < 5:
                    packet[random.Next(packet.Length)] ^= (byte)(1 << random.Next(8));
                    break;
            }

            return packet;
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(40)]
    [InlineData(int.MaxValue)]
    public void A_snapshot_with_one_wrong_bit_counts_as_lost(int index)
    {
        _match.UntilPlay();
        _match.Until(() => NetMatch.FlowOf(_rogue).State == State.Game);

        _line.Down = packet =>
        {
            // The index is capped at the last byte: int.MaxValue hits index 29 of a packet of 30
            // bytes.
            if (packet[0] == SnapshotPart)
                packet[Math.Min(index, packet.Length - 1)] ^= 2;
            return packet;
        };
        _match.Run(0.2);
        // Read while the line is still spoiled, so that a later difference can only come from
        // snapshots counted after this point.
        var read = NetMatch.EndOf(_rogue).Statistics.Snapshots;
        _line.Down = packet => packet;
        _match.Run(0.2);

        Assert.Null(_rogue.Failure);
        Assert.NotEqual(read, NetMatch.EndOf(_rogue).Statistics.Snapshots);
    }

    [Fact]
    public void A_late_packet_of_an_older_snapshot_does_not_spoil_a_newer_one()
    {
        var late = 0;

        // The first snapshot is large. Before each of its later packets comes one for the same room, ten ticks older.
        _line.Down = packet =>
        {
            if (packet is not [SnapshotPart, _, _, _, _, > 0, ..])
                return packet;
            // A copy, because the genuine packet has to go on unchanged after this one.
            byte[] older = [.. packet];
            // The tick lies in bytes 1 to 4 and takes two units per tick, hence 20 for ten ticks:
            // 1000 becomes 980.
            BinaryPrimitives.WriteUInt32LittleEndian(
                older.AsSpan(1),
                BinaryPrimitives.ReadUInt32LittleEndian(packet.AsSpan(1)) - 2 * 10
            );
            // Bytes 7 to 10 hold a checksum of all the other bytes. It has to be computed after
            // the tick is changed, or the packet would count as damaged and not as late.
            BinaryPrimitives.WriteUInt32LittleEndian(older.AsSpan(7), Checksum([.. older[..7], .. older[11..]]));
            late++;
            _line.Deliver(older);
            return packet;
        };

        _match.Until(() => NetMatch.FlowOf(_rogue).State == State.Game);

        // Proves that the snapshot did span several packets and the case came up.
        Assert.NotEqual(0, late);

        static uint Checksum(byte[] bytes) => bytes.Aggregate(0u, BitOperations.Crc32C);
    }

    [Fact]
    public void Another_build_is_told_so()
    {
        _line.Up = hello => [hello[0], (byte)~hello[1], .. hello[2..]];

        _match.Run(1);

        Assert.Equal("InvalidVersion (BadProtocolVersion)", _rogue.Failure);
    }

    [Fact]
    public void Who_speaks_out_of_turn_loses_the_link_and_cheats_do_nothing()
    {
        _match.UntilPlay();

        Assert.Null(After(new ServerForceExitRequest()));
        Assert.Null(After(new JoinRpc { Credentials = new() { PlayerId = 9 } }));
        Assert.Contains("AuthenticationFailure", After(new JoinRpc { Credentials = new() { PlayerId = 1 } }));
        Assert.Contains("InvalidRpc", After(new AuthResponse()));
        Assert.Contains("InvalidRpc", After(new ReadyRpc(), times: 500));

        Assert.Equal(State.Game, NetMatch.FlowOf(_match.Client).State);
        Assert.Equal(12, _match.Server.Standings().Count);
    }

    /// <summary>
    /// Returns the failure that the rogue shows half a second after sending, or null if its link
    /// has held. A link lost to an earlier message is first built up again, so the calls can follow
    /// each other in any order.
    /// </summary>
    string? After<T>(T message, int times = 1)
        where T : IComponent
    {
        if (_rogue.Failure != null)
            ConnectAgain();
        _match.Until(() => NetMatch.FlowOf(_rogue).State == State.Game);
        for (var i = 0; i < times; i++)
            _rogue.World.SendRpc(_rogue.World.SingletonEntity<NetworkId>(), message);
        _match.Run(0.5);
        return _rogue.Failure;
    }

    void ConnectAgain()
    {
        ref var flow = ref _rogue.World.Singleton<ClientFlowState>();
        (flow.State, flow.Error) = (State.Connect, default);
    }
}
