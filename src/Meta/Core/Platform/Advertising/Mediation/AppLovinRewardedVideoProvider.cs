using Pexa.Meta.Network;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Advertising;

/// <summary>One ad unit of the mediation, in the game's own terms.</summary>
public sealed class AppLovinRewardedVideoProvider(IAdMediation mediation, INetworkConnectionStateObserver connection)
    : AdvertisingProviderBase(connection)
{
    static readonly AdInfo NoInfo = new("", "", "", 0);

    public override AdMediationNetworkName NetworkName => AdMediationNetworkName.AppLovin;

    public override bool IsAvailable() => Initialized && mediation.IsReady(AdUnit);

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
        var ad = e.Info ?? NoInfo;
        var info = new AdvertisingInfo(ad.NetworkName);
        var error = new AdvertisingError(e.Error?.Code ?? 0, e.Error?.Message ?? "");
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
                OnAdRevenuePaid(ImpressionOf(e.Unit, ad));
                break;
            case AdEventKind.Hidden:
                OnAdHidden(info);
                break;
            case AdEventKind.DisplayFailed:
                OnAdDisplayFailed(error);
                break;
            case AdEventKind.RewardReceived:
                OnAdReceivedReward(new(ad.Placement, e.Reward?.Label ?? "", e.Reward?.Amount ?? 0));
                break;
            case AdEventKind.Clicked:
                OnAdClicked(info);
                break;
        }
    }

    /// <summary>A revenue that the network doesn't know comes as a negative number, or as none.</summary>
    AdImpressionData ImpressionOf(string unit, AdInfo ad) =>
        new(
            NetworkName,
            ad.NetworkName,
            ad.Revenue >= 0 ? ad.Revenue : 0,
            RevenueCurrency,
            unit,
            ad.Format,
            ad.Placement,
            CountryCode
        );
}
