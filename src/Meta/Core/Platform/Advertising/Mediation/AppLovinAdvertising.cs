/*
 * Translates the events of the video provider into the common ad states that the base class
 * evaluates. The provider loads and shows the videos, while a separate initializer decides when
 * ads count as initialized. A request goes through ShowVideoImpl to the provider, and its events
 * come back through the state stream, where a running attempt picks them up.
 */
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.Platform.Advertising;

/// <summary>Shows rewarded videos of the ad mediation service.</summary>
public sealed class AppLovinAdvertising : BaseAdvertising
{
    readonly ReactiveEvent<RewardedVideoAdState> _states = new();
    readonly ReactiveEvent<AdImpressionData> _impressions = new();
    readonly AppLovinRewardedVideoProvider _provider;

    public AppLovinAdvertising(
        AppLovinRewardedVideoProvider provider,
        IAdvertisingInitializable initializer,
        AdvertisingServices services
    )
        : base(services)
    {
        _provider = provider;
        // This is the initializer's own property, not a copy, so later changes show up here
        // without any forwarding.
        Initialized = initializer.Initialized;
        provider.OnAdDisplayedEvent += info => Report(ERewardedVideoAdState.Opened, info);
        provider.OnAdHiddenEvent += info => Report(ERewardedVideoAdState.Closed, info);
        provider.OnAdClickedEvent += info => Report(ERewardedVideoAdState.Clicked, info);
        provider.OnAdDisplayFailedEvent += error =>
            _states.Raise(new(ERewardedVideoAdState.Failed, AdvertisingError: error));
        provider.OnAdReceivedRewardEvent += placement =>
            _states.Raise(new(ERewardedVideoAdState.Rewarded, Placement: placement));
        provider.OnAdRevenuePaidEvent += Report;
    }

    public override IReadOnlyReactiveProperty<bool> Initialized { get; }
    public override IObservable<RewardedVideoAdState> RewardedVideoAdStateChange => _states;
    public override IObservable<AdImpressionData> OnAdImpressionDataReady => _impressions;

    public override bool CanShowVideo(AdPlace place) => Initialized.Value && _provider.IsAvailable();

    public override void Dispose()
    {
        _states.Complete();
        _impressions.Complete();
        base.Dispose();
    }

    protected override bool ShowVideoImpl(AdPlace place)
    {
        if (!_provider.Show(place.ToString()))
        {
            Log.Info("[ADS] Rewarded Video is not available!");
            return false;
        }
        // Init is raised only after the provider has accepted the request, because it makes the
        // running attempt mute the game. A refused request returns false instead and leaves the
        // sound alone.
        _states.Raise(new(ERewardedVideoAdState.Init, AdvertisingOpenTime: DateTime.UtcNow));
        return true;
    }

    void Report(ERewardedVideoAdState state, AdvertisingInfo info)
    {
        Log.Info($"[ADS] Received ad info, network: {info.MonetizationNetwork}");
        _states.Raise(new(state, info.MonetizationNetwork));
    }

    void Report(AdImpressionData impression)
    {
        Log.Info($"[ADS] Received impression data, network: {impression.MonetizationNetwork}");
        // Revenue data goes out twice: as a state that names only the network, which a running
        // attempt ignores, and in full on the impression stream.
        _states.Raise(new(ERewardedVideoAdState.ImpressionDataReady, impression.MonetizationNetwork));
        _impressions.Raise(impression);
    }
}
