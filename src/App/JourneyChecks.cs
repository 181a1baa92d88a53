using Engine.Hosting;
using Engine.Injection;
using Engine.UI.Journeys;

namespace Pexa.App;

/// <summary>Lines that wait for what the screen does not show.</summary>
static class JourneyChecks
{
    /// <summary>So many are planned with the desktop.</summary>
    public static bool HasReminders(Container services, JourneyLine line) =>
        services.Get<Notifications>().Planned.Count == (int)line.Number(0);
}
