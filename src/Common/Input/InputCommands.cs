namespace Pexa.Common.Input;

/// <summary>The commands of a character, each for its tick, in no order.</summary>
public static class InputCommands
{
    /// <summary>As many as are kept: about a second of play.</summary>
    const int Capacity = 64;

    /// <summary>A command as old as this says nothing any more.</summary>
    public const int OldestUsed = 10;

    /// <summary>Two commands farther apart than this don't tell how the view turns.</summary>
    const int FarthestApart = 9;

    /// <summary>Adds a command. It replaces the one for the same tick or, when there are many, the oldest.</summary>
    public static void Put(this DynamicBuffer<Input> commands, in Input command)
    {
        var oldest = 0;
        for (var i = 0; i < commands.Length; i++)
        {
            if (commands[i].Tick == command.Tick)
            {
                commands[i] = command;
                return;
            }
            if (commands[oldest].Tick.IsNewerThan(commands[i].Tick))
                oldest = i;
        }
        if (commands.Length < Capacity)
            commands.Add(command);
        else
            commands[oldest] = command;
    }

    /// <summary>The newest command for a tick or one before it; without one, nothing pressed.</summary>
    public static bool TryGetLatest(this DynamicBuffer<Input> commands, NetworkTick tick, out Input latest)
    {
        latest = Input.None;
        if (!tick.IsValid)
            return false;
        foreach (ref readonly var command in commands)
            if (
                command.Tick.IsValid
                && !command.Tick.IsNewerThan(tick)
                && (!latest.Tick.IsValid || command.Tick.IsNewerThan(latest.Tick))
            )
                latest = command;
        return latest.Tick.IsValid;
    }

    /// <summary>A guess at a late command: the last one by its age, and the view turns on as it did.</summary>
    public static Input PredictInput(this DynamicBuffer<Input> commands, in InputData data, NetworkTick tick)
    {
        var found = commands.TryGetLatest(tick.Add(-1), out var last);
        var age = tick.TicksSince(last.Tick);
        if (!found || age > OldestUsed)
            return Input.None with { Tick = tick };

        var share = data.InputDecay * age;
        last.Direction *= MathF.Min(share, 1); // who walked does not start to run
        if (
            !commands.TryGetLatest(last.Tick.Add(-1), out var before)
            || last.Tick.TicksSince(before.Tick) > FarthestApart
        )
            return last;
        last.LookPitch += share * (last.LookPitch - before.LookPitch);
        last.LookYaw += share * (last.LookYaw - before.LookYaw);
        return last;
    }
}
