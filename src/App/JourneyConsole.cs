using Engine.Injection;
using Engine.UI.Journeys;
using Kestro.DevConsole;

namespace Pexa.App;

/// <summary>Lets a journey run a command of the console without opening it.</summary>
static class JourneyConsole
{
    /// <summary>Runs a command, written as "User/Add Currency" Count 500. Returns false while the scene doesn't have
    /// that command.</summary>
    public static bool TryRun(Container? services, JourneyLine line)
    {
        if (services == null)
            return false;
        var console =
            services.Get<ConsoleManager>().Console ?? throw line.Error("Only a tester has a console: start --tester.");
        if (console.Commands.FirstOrDefault(command => command.Path == line[0]) is not { } entry)
            return false;

        entry.Refresh();
        for (var i = 1; i < line.Count; i += 2)
        {
            var variable =
                entry.Variables.FirstOrDefault(known => known.Label == line[i] || known.FieldName == line[i])
                ?? throw line.Error($"It has no variable '{line[i]}'.");
            if (!variable.TrySet(line[i + 1]))
                throw line.Error(variable.Problem!);
        }
        console.Run(entry);
        return true;
    }
}
