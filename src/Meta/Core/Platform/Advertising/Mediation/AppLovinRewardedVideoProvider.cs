/*
 * Connects one rewarded ad unit of the mediation to the shared logic in AdvertisingProviderBase.
 * The base class's hooks load an ad and subscribe to the mediation's events, and Report passes
 * each event to the matching handler of the base class. Show only hands a request over, so its
 * outcome arrives later through the same events. AppLovinHelper fills the gaps in the mediation's
 * data on the way.
 */
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Advertising;

/// <summary>Loads and shows the videos of one ad unit, and converts the mediation's events to those of the
/// game.</summary>
public sealed class AppLovinRewardedVideoProvider(IAdMediation mediation, INetworkConnectionStateObserver connection)
    : AdvertisingProviderBase(connection)
{
    public override AdMediationNetworkName NetworkName => AdMediationNetworkName.AppLovin;

    public override bool IsAvailable() => Initialized && mediation.IsReady(AdUnit);

    /// <summary>
    /// True means that the mediation was asked to show the video, not that it is visible. A failure
    /// after that arrives as DisplayFailed.
    /// </summary>
    public override bool Show(string placementName)
    {
        if (!IsAvailable())
            return false;
        mediation.Show(AdUnit, placementName);
        OnAdShow();
        return true;
    }

    protected override void OnInit() => EventsDisposable.Add(mediation.Events.Subscribe(Report));

    protected override void CacheAd() => mediation.Load(AdUnit);

    void Report(AdEvent e)
    {
        // Events may come without ad data. The empty record lets all cases below read the ad
        // without checking for null.
        var ad = e.Info ?? new("", "", "", 0);
        var info = new AdvertisingInfo(ad.NetworkName);
        var error = AppLovinHelper.ToAdvertisingError(e.Error);
        switch (e.Kind)
        {
            case AdEventKind.Loaded:
                OnAdLoaded(info);
                break;
            case AdEventKind.LoadFailed:
                OnAdLoadFailed(error);
                break;
            case AdEventKind.Displayed:
                OnAdDisplayed(info);
                break;
            case AdEventKind.RevenuePaid:
                // AdUnitName is filled from the event's unit, whereas AdUnit receives the ad's
                // format. The arguments are positional, so keep their order in step with
                // AdImpressionData.
                OnAdRevenuePaid(
                    AppLovinHelper.ToAdImpressionData(e.Unit, ad, NetworkName, RevenueCurrency, CountryCode)
                );
                break;
            case AdEventKind.Hidden:
                OnAdHidden(info);
                break;
            case AdEventKind.DisplayFailed:
                OnAdDisplayFailed(error);
                break;
            case AdEventKind.RewardReceived:
                // An event without a reward still reaches the base class, with an empty reward
                // name and the amount 0.
                OnAdReceivedReward(new(ad.Placement, e.Reward?.Label ?? "", e.Reward?.Amount ?? 0));
                break;
            case AdEventKind.Clicked:
                OnAdClicked(info);
                break;
        }
    }
}

/// <summary>Converts the mediation's records to those of the game.</summary>
public static class AppLovinHelper
{
    /// <summary>
    /// Report calls this for each event, including those without an error, so null must be
    /// accepted. It gives the code 0 and an empty message.
    /// </summary>
    public static AdvertisingError ToAdvertisingError((int Code, string Message)? errorInfo) =>
        new(errorInfo?.Code ?? 0, errorInfo?.Message ?? "");

    /// <summary>Converts the data of a view. If the network doesn't know the revenue, it is negative or not a number,
    /// and counts as 0.</summary>
    public static AdImpressionData ToAdImpressionData(
        string unit,
        AdInfo adInfo,
        AdMediationNetworkName networkName,
        string revenueCurrency,
        string countryCode
    ) =>
        new(
            networkName,
            adInfo.NetworkName,
            adInfo.Revenue >= 0 ? adInfo.Revenue : 0,
            revenueCurrency,
            unit,
            adInfo.Format,
            adInfo.Placement,
            countryCode
        );
}
