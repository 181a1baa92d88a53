using Engine.Hosting;
using Engine.Injection;
using Engine.UI.Journeys;

namespace Pexa.App;

/// <summary>Lines of a journey that wait for something that the screen does not show.</summary>
static class JourneyChecks
{
    /// <summary>Whether this number of reminders is planned with the desktop.</summary>
    public static bool HasReminders(Container services, JourneyLine line) =>
        services.Get<Notifications>().Planned.Count == (int)line.Number(0);
}
