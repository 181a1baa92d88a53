namespace Pexa.Common.Input;

/// <summary>On a slow connection, the newest commands of rivals are so old that <see cref="ApplyInputSystem"/> would
/// make the rivals stand still. Because whoever ran most likely goes on running, this system stores the last prediction
/// as a new command.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<InputCommandGroup>]
[Before<ApplyInputSystem>]
public sealed class RivalInputSystem : SystemBase
{
    Query _rivals = null!;

    protected override void OnCreate()
    {
        _rivals = Query().Simulated().All<InputData, Input>().None<OwnedLocally>();
        Require<NetworkTime>();
    }

    protected override void OnUpdate()
    {
        var tick = World.Singleton<NetworkTime>().ServerTick;
        foreach (var row in _rivals)
        {
            var commands = row.Buffer<Input>();
            if (!commands.TryGetLatest(tick, out var last))
                continue;

            var lastGuess = last.Tick.Add(InputCommands.OldestUsed);
            if (tick.IsNewerThan(lastGuess))
                commands.Put(commands.PredictInput(row.Get<InputData>(), lastGuess) with { Tick = tick });
        }
    }
}
