using Kestro.Networking;
using Pexa.Meta.Models.Shop;
using Quorl;

namespace Pexa.Meta.Operations;

/// <summary>The day of the rewards, which is the same for all players, in Unix milliseconds.</summary>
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

/// <summary>The day on this machine's own calendar. The server does not know it, so no loot may depend on it.</summary>
static class DeviceDay
{
    public static long StartMs => new DateTimeOffset(DateTime.Today).ToUnixTimeMilliseconds();
}
