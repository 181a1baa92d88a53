/*
 * Runs a server and a client together for ten seconds and notes after each step how many hazards
 * each world has and where its platforms are. The notes are kept by tick, because the two worlds
 * need not be at the same tick in the same step. Only ticks that both have noted are compared.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Netcode;
using Engine.Transforms;
using Pexa.Common.MovingPlatform;
using Pexa.Common.Triggers;

namespace Pexa.Tests;

/// <summary>Tests that a client sees the machines of a race in the state that they have on the server.</summary>
public sealed class ContraptionTests
{
    /// <summary>
    /// Platforms is the sum of all platform positions, so it needs no matching of entities between
    /// the two worlds.
    /// </summary>
    sealed record Moment(int Hazards, Vector3 Platforms);

    [Theory]
    [InlineData("first-steps")]
    [InlineData("candy-volcano")]
    [InlineData("last-train")]
    public void Hazards_come_and_go_and_platforms_move_as_on_the_server(string level)
    {
        using var match = new NetMatch(level, LineQuality.Good);
        match.UntilPlay();
        var served = new Dictionary<NetworkTick, Moment>();
        var seen = new Dictionary<NetworkTick, Moment>();
        match.Stepped += () =>
        {
            served[NetMatch.Now(match.Server.World)] = MomentOf(match.Server.World);
            seen[NetMatch.Now(match.Client.World)] = MomentOf(match.Client.World);
        };

        match.Run(10);

        var both = seen.Keys.Where(served.ContainsKey).ToArray();
        var alike = both.Count(tick =>
            seen[tick].Hazards == served[tick].Hazards
            && Vector3.Distance(seen[tick].Platforms, served[tick].Platforms) < 0.1f
        );
        Assert.InRange(both.Length, 400, 600);
        // One tick in twenty may differ: of 500 shared ticks, at least 475 must agree.
        Assert.InRange(alike, both.Length * 0.95, both.Length);
    }

    static Moment MomentOf(World world)
    {
        var sum = Vector3.Zero;
        foreach (var row in world.Query<MovingPlatform, LocalTransform>())
            sum += row.Get<LocalTransform>().Position;
        return new Moment(world.Query<SpecialObject>().Count, sum);
    }
}
