namespace Pexa.Common.Input;

/// <summary>Handles the list of a character's commands, which holds one for each of the last ticks, in no particular
/// order.</summary>
public static class InputCommands
{
    /// <summary>Maximum number of commands that are kept, for about a second of play.</summary>
    const int Capacity = 64;

    /// <summary>Maximum age, in ticks, of a command that is used to predict the next.</summary>
    public const int OldestUsed = 10;

    /// <summary>Maximum number of ticks between two commands from which the turn of the view is predicted.</summary>
    const int FarthestApart = 9;

    /// <summary>Adds a command. It replaces the one for the same tick or, if the list is full, the oldest.</summary>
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

    /// <summary>Finds the newest command for a tick or before it. If there is none, the result has nothing
    /// pressed.</summary>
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

    /// <summary>Predicts a late command: the last command is repeated, scaled by its age, and the view goes on turning
    /// as before.</summary>
    public static Input PredictInput(this DynamicBuffer<Input> commands, in InputData data, NetworkTick tick)
    {
        var found = commands.TryGetLatest(tick.Add(-1), out var last);
        var age = tick.TicksSince(last.Tick);
        if (!found || age > OldestUsed)
            return Input.None with { Tick = tick };

        var share = data.InputDecay * age;
        // The limit keeps a walking character from starting to run.
        last.Direction *= MathF.Min(share, 1);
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
