using Engine.Injection;
using Engine.UI.Journeys;
using Kestro.DevConsole;

namespace Pexa.App;

/// <summary>Lets a journey run a command of the console without clicking its way there.</summary>
static class JourneyConsole
{
    /// <summary>Such as: run "User/Add Currency" Count 500. It waits until the scene has that command.</summary>
    public static bool TryRun(Container? services, JourneyLine line)
    {
        if (services == null)
            return false;
        var console =
            services.Get<ConsoleManager>().Console ?? throw line.Error("Only a tester has a console: start --tester.");
        if (console.Commands.FirstOrDefault(one => one.Path == line[0]) is not { } entry)
            return false;

        entry.Refresh();
        for (var i = 1; i < line.Count; i += 2)
        {
            var variable =
                entry.Variables.FirstOrDefault(one => one.Label == line[i] || one.FieldName == line[i])
                ?? throw line.Error($"It has no variable '{line[i]}'.");
            if (!variable.TrySet(line[i + 1]))
                throw line.Error(variable.Problem!);
        }
        console.Run(entry);
        return true;
    }
}
