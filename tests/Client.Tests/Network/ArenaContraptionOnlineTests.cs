using Engine.Entities;
using Engine.Netcode;
using Engine.Transforms;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.LocoStateMachine;

namespace Pexa.Tests;

public class ArenaContraptionOnlineTests
{
    /// <summary>Maps whose contraptions together use everything that the others do: blows, timers, variables, slots and
    /// sent platforms.</summary>
    [Theory]
    [InlineData("coin-garden", "Robbed")]
    [InlineData("tilt", "Rolling")]
    [InlineData("cushion-court", "Awake")]
    public void A_client_sees_the_contraption_as_the_server_has_it(string map, string state)
    {
        using var match = new NetMatch(map, new LineQuality(Delay: 0.05));
        match.UntilPlay();
        var server = match.Server.World;
        var client = match.Client.World;

        // The server counts some blows that the client doesn't know of.
        for (var i = 0; i < 100 && MachineIn(server, state).IsNull; i++)
        {
            foreach (var row in server.Query<HitmarkHolder, SlotMember>())
                row.Get<HitmarkHolder>().HitTick = NetMatch.Now(server).Add(1);
            match.Run(0.25);
        }
        match.Run(0.6);

        var real = MachineIn(server, state);
        var seen = MachineIn(client, state);
        Assert.False(real.IsNull || seen.IsNull);
        var apart = server.Get<LocalTransform>(real).Position - client.Get<LocalTransform>(seen).Position;
        Assert.InRange(apart.Length(), 0, 0.01f);
        Assert.Equal(Members(server, real), Members(client, seen));
    }

    static Entity MachineIn(World world, string state)
    {
        foreach (var row in world.Query<LocoStateMachineComponent>())
            if (row.Get<LocoStateMachineComponent>().CurrentStateName == state)
                return row.Entity;
        return Entity.Null;
    }

    /// <summary>Returns the indices of the slots that have at least one enabled object.</summary>
    static int[] Members(World world, Entity machine) =>
        [
            .. world
                .Buffer<SlotMember>(machine)
                .Span.ToArray()
                .Where(member => !world.Has<Disabled>(member.Entity))
                .Select(member => member.Slot)
                .Distinct(),
        ];
}
