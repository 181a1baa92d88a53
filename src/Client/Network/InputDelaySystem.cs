namespace Pexa.Client.Network;

/// <summary>Chooses how long the player's input is held back. On a slow line that hides a part of the round trip: less of what the
/// rivals do has to be guessed, and the own hero is corrected less often.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<SimulationGroup>]
[Before<DynamicCommandSlack>]
public sealed class InputDelaySystem : SystemBase
{
    /// <summary>Milliseconds of round trip, spread included, up to which the input counts at once.</summary>
    const float QuickLine = 120;

    /// <summary>Milliseconds beyond that for each tick of delay.</summary>
    const float LinePerTick = 25;

    /// <summary>Four ticks are 67 ms. A player feels more than that.</summary>
    const int MostTicks = 4;

    /// <summary>Ticks by which the line must ask for another delay. A line that wavers between two keeps the one that it has.</summary>
    const float Worthwhile = 0.75f;

    protected override void OnCreate()
    {
        Require<NetworkSnapshotAck>();
        Require<ClientTickRate>();
    }

    protected override void OnUpdate()
    {
        ref var ticks = ref World.Singleton<ClientTickRate>().ForcedInputLatencyTicks;
        var wanted = TicksFor(World.Singleton<NetworkSnapshotAck>());
        if (Math.Abs(wanted - ticks) >= Worthwhile)
            ticks = (int)MathF.Round(wanted);
    }

    static float TicksFor(in NetworkSnapshotAck line) =>
        Math.Clamp((line.EstimatedRtt + 2 * line.RttSpread - QuickLine) / LinePerTick, 0, MostTicks);
}
