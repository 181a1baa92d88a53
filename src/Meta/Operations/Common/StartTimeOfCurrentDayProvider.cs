using Kestro.Networking;
using Pexa.Meta.Models.Shop;
using Quorl;

namespace Pexa.Meta.Operations;

/// <summary>The day for daily rewards, which is the same for all players. Times are in milliseconds since
/// 1970.</summary>
public interface IStartTimeOfCurrentDayProvider : IProvider<long>
{
    long GetStartTimeOfNextDay();
}

public sealed class StartTimeOfCurrentDayProvider(IServerTimeProvider serverTime, IMediator mediator)
    : IStartTimeOfCurrentDayProvider
{
    Schedule Days => mediator.Dispatch(new RewardsQuery.GetRewardTimeSchedule());

    public long Get() => Days.CalcCurrentPeriodStart(serverTime.CurrentServerTimeMs());

    public long GetStartTimeOfNextDay() => Days.CalcNextPeriodStart(serverTime.CurrentServerTimeMs());
}

/// <summary>The day by this machine's own calendar. The server doesn't know it, so no loot may depend on it.</summary>
static class DeviceDay
{
    public static long StartMs => new DateTimeOffset(DateTime.Today).ToUnixTimeMilliseconds();
}
