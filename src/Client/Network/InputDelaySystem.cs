namespace Pexa.Client.Network;

/// <summary>Delays the player's input on slow connections. This hides part of the round trip: less of the rivals'
/// movement has to be predicted, and the own hero is corrected less often.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<SimulationGroup>]
[Before<DynamicCommandSlack>]
public sealed class InputDelaySystem : SystemBase
{
    /// <summary>Round trip in milliseconds, including its spread, up to which input isn't delayed.</summary>
    const float FastRoundTrip = 120;

    /// <summary>Further milliseconds of round trip for each tick of delay.</summary>
    const float RoundTripPerTick = 25;

    /// <summary>Largest delay in ticks. Four ticks are 67 ms, and players notice more than that.</summary>
    const int MaxTicks = 4;

    /// <summary>Ticks by which the ideal delay must differ from the current one before it is changed. This keeps it
    /// stable while the round trip wavers.</summary>
    const float SmallestChange = 0.75f;

    protected override void OnCreate()
    {
        Require<NetworkSnapshotAck>();
        Require<ClientTickRate>();
    }

    protected override void OnUpdate()
    {
        ref var ticks = ref World.Singleton<ClientTickRate>().ForcedInputLatencyTicks;
        var suitableTicks = TicksFor(World.Singleton<NetworkSnapshotAck>());
        if (Math.Abs(suitableTicks - ticks) >= SmallestChange)
            ticks = (int)MathF.Round(suitableTicks);
    }

    static float TicksFor(in NetworkSnapshotAck connection) =>
        Math.Clamp(
            (connection.EstimatedRtt + 2 * connection.RttSpread - FastRoundTrip) / RoundTripPerTick,
            0,
            MaxTicks
        );
}
