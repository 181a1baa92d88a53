/*
 * Clocks for countdowns; the end date must use the same clock, because subtracting DateTime values
 * ignores their Kind.
 */
namespace Kestro.UI.Base;

public interface ITimerLabelTimeProvider
{
    DateTime Now();
}

public sealed class TimerLabelLocalTimeProvider : ITimerLabelTimeProvider
{
    public DateTime Now() => DateTime.Now;
}

public sealed class TimerLabelUtcTimeProvider : ITimerLabelTimeProvider
{
    public DateTime Now() => DateTime.UtcNow;
}
