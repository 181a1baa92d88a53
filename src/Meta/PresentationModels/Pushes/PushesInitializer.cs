using Kestro.Networking;
using Pexa.Meta.Platform.Notifications;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Schedules the notifications that remind the player of the game. It does so each time that the menus open. The
/// service shows only the first two, so the order matters.
/// </summary>
public sealed class PushesInitializer(
    ILocalPush localPush,
    PlayerState player,
    IServerTimeProvider time,
    IArcadeModeInfoProvider arcade,
    IMediator mediator
) : IInitializable, IDisposable
{
    const string AdsOffer = "ads_offer_available";
    const string ArcadeMode = "arcade_mode_available";
    static readonly int[] HoursAway = [24, 72, 168];

    readonly CompositeDisposable _disposable = [];

    DateTime Now => DateTime.UnixEpoch.AddMilliseconds(time.CurrentServerTimeMs());

    public void Initialize()
    {
        ScheduleAdsReminder();
        _disposable.Add(arcade.WhenTimeToSetNextMode.Subscribe(next => Reschedule(ArcadeMode, next - Now)));

        foreach (var hours in HoursAway)
            localPush.ClearLocalNotificationByID(IdOf(hours));
        foreach (var hours in HoursAway)
            localPush.SendPushNotification(IdOf(hours), hours * TimeSpan.SecondsPerHour, ignorePredelay: false);
    }

    public void Dispose() => _disposable.Dispose();

    static string IdOf(int hours) => $"didnt_play_a_while_{hours}";

    /// <summary>
    /// Reminds the player of the next day's advertisements, but only if watching all of them would earn the bonus.
    /// </summary>
    void ScheduleAdsReminder()
    {
        const AdPlace placement = AdPlace.BonusReward;
        var info = mediator.Dispatch(new AdvertisementQuery.GetAdPlacementInfo(placement.MetaStateToDto()));
        if (info is not { DailyLimit: { } limit, ExtraRewardInfo: { } bonus, RefreshSchedule: { } schedule })
            return;
        _disposable.Add(player.Observe(state => state.PlayerAds.GetAdDailyCounterByPlace(placement)).Subscribe(Update));

        void Update(int today)
        {
            var watched = today >= limit ? limit : player.State.PlayerAds.GetAdCounterByPlace(placement);
            var now = time.CurrentServerTimeMs();
            if (watched + limit < bonus.AdsNeeded)
                localPush.ClearLocalNotificationByID(AdsOffer);
            else
                Reschedule(AdsOffer, TimeSpan.FromMilliseconds(schedule.CalcNextPeriodStart(now) - now));
        }
    }

    void Reschedule(string id, TimeSpan delay)
    {
        localPush.ClearLocalNotificationByID(id);
        localPush.SendPushNotification(id, (long)delay.TotalSeconds, ignorePredelay: false);
    }
}
