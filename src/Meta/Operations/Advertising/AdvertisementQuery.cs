/*
 * Answers what the game may do with ads: which networks and placements are available, what the
 * next ad gives, what a placement costs and whether a use is left today. Most handlers collect
 * arguments from the player's state and the device and leave the decision to a script function;
 * the two limit queries combine such answers with the player's counters. The queries change no
 * counter and no seed, which is left to AdvertisementCommand. The helpers at the end make sure
 * that counters and platform are read in the same way throughout.
 */
using Kestro.Logs;
using Pexa.Meta.Models;
using Pexa.Meta.Models.Advertising;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Platform;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.Operations;

public static class AdvertisementQuery
{
    /// <summary>Returns the ad networks that may be used on this device.</summary>
    public sealed record AdsAvailable : IQuery<IEnumerable<AdvertisingType>>
    {
        public sealed class Handler(IJsExecutor rules) : QueryHandler<AdsAvailable, IEnumerable<AdvertisingType>>
        {
            /// <summary>
            /// The script decides from the device information, passed as text, and returns numbers.
            /// The cast does not check them, so a number without a matching AdvertisingType still
            /// comes through as a value.
            /// </summary>
            public override IEnumerable<AdvertisingType> Handle(AdsAvailable request) =>
                rules
                    .CallFunction(
                        "AdsAvailable",
                        CommonJsConverters.IntArray,
                        new AdsAvailabilitySettings(new DeviceInfoLogger().GetLogData().ToString())
                    )
                    .Select(network => (AdvertisingType)network);
        }
    }

    /// <summary>Returns the reward for the next ad at this placement. Nothing is given until the ad is
    /// confirmed.</summary>
    /// <param name="Loot">The reward of the match after which the ad is shown.</param>
    public sealed record GenerateAdvertisingLoot(AdPlace AdPlace, pexaDTO.Loot? Loot = null)
        : IQuery<GenerateAdvertisingLootResult>
    {
        public sealed class Handler : JsQueryHandler<GenerateAdvertisingLoot, GenerateAdvertisingLootResult>
        {
            protected override string GetJsFuncName => "generateAdLoot";

            protected override IJsConverter<GenerateAdvertisingLootResult> GetConverter(JsConverters converters) =>
                converters.GenerateAdvertisingLootResultConverter;

            protected override object GetJsArgs(GenerateAdvertisingLoot request)
            {
                // The seed is only read here. Until ConfirmAdvertisement stores the new one,
                // asking again sends the same seed.
                var ads = State.State.PlayerAds;
                // The script wants the position of the ad about to be watched, not of the last
                // one: with a counter of 2 it receives 3.
                var numberInCycle = ads.GetAdCounterByPlace(request.AdPlace.DtoToMetaState()) + 1;
                return new GenerateAdLootParameters(
                    State.State.GetJsProgress(),
                    request.AdPlace,
                    ads.Seed,
                    request.Loot,
                    DeviceDay.StartMs,
                    numberInCycle
                );
            }
        }
    }

    /// <summary>Returns the settings of an ad placement. The price is that of the next use that is paid with
    /// currencies.</summary>
    public sealed record GetAdPlacementInfo(AdPlace AdPlace) : IQuery<AdPlacementInfo>
    {
        public sealed class Handler(IInputDeviceDetector devices) : JsQueryHandler<GetAdPlacementInfo, AdPlacementInfo>
        {
            protected override string GetJsFuncName => "getAdPlacementInfo";

            protected override IJsConverter<AdPlacementInfo> GetConverter(JsConverters converters) =>
                converters.AdPlacementInfoConverter;

            /// <summary>
            /// Adds one because the price is for the coming use: a player with no paid uses today
            /// asks for the price of use 1, and after two for that of use 3.
            /// </summary>
            protected override object GetJsArgs(GetAdPlacementInfo request) =>
                new AdPlacementInfoParameters(
                    request.AdPlace,
                    State.State.PaidUses(request.AdPlace) + 1,
                    PlatformOf(devices)
                );
        }
    }

    /// <summary>
    /// Returns the placements that the rules offer on this platform. The player's counters play no
    /// part, so a placement whose ads are used up can still be listed.
    /// </summary>
    public sealed record GetAvailableAdPlacements : IQuery<IReadOnlyList<AdPlace>>
    {
        public sealed class Handler(IInputDeviceDetector devices)
            : JsQueryHandler<GetAvailableAdPlacements, IReadOnlyList<AdPlace>>
        {
            protected override string GetJsFuncName => "getAvailableAdPlacements";

            protected override IJsConverter<IReadOnlyList<AdPlace>> GetConverter(JsConverters converters) =>
                converters.AdPlacesConverter;

            protected override object GetJsArgs(GetAvailableAdPlacements request)
            {
                var platform = PlatformOf(devices);
                Log.Info($"Platform for palcement {platform}");
                return platform;
            }
        }
    }

    /// <summary>Returns the ad placements whose counters are reset at each refresh of this section.</summary>
    public sealed record GetRefreshableAdsInShop(pexaDTO.ShopType ShopType) : IQuery<IReadOnlyList<AdPlace>>
    {
        public sealed class Handler : JsQueryHandler<GetRefreshableAdsInShop, IReadOnlyList<AdPlace>>
        {
            protected override string GetJsFuncName => "getRefreshableAdsInShop";

            protected override IJsConverter<IReadOnlyList<AdPlace>> GetConverter(JsConverters converters) =>
                converters.AdPlacesConverter;

            /// <summary>
            /// Passes the bare shop type, as the answer depends on neither the player nor the
            /// platform.
            /// </summary>
            protected override object GetJsArgs(GetRefreshableAdsInShop request) => request.ShopType;
        }
    }

    /// <summary>Whether the ad placement is offered and has ads left today.</summary>
    public sealed record IsDailyAdLimitAvailable(AdPlace AdPlace) : IQuery<bool>
    {
        public sealed class Handler(IReadOnlyStateContainer<Player> state, IMediator mediator)
            : QueryHandler<IsDailyAdLimitAvailable, bool>
        {
            /// <summary>
            /// The check for the placement comes first, so the settings are not requested for one
            /// that is not offered. IsAds then gets the number of ads already watched, without
            /// adding one.
            /// </summary>
            public override bool Handle(IsDailyAdLimitAvailable request) =>
                mediator.Dispatch(new GetAvailableAdPlacements()).Contains(request.AdPlace)
                && mediator
                    .Dispatch(new GetAdPlacementInfo(request.AdPlace))
                    .IsAds(state.State.AdsWatched(request.AdPlace));
        }
    }

    /// <summary>
    /// Whether the player can still pay for a use of this placement today. It looks at the paid
    /// uses alone, and does not ask whether the placement is offered or ads are left.
    /// </summary>
    public sealed record IsCurrencyAdLimitAvailable(AdPlace AdPlace) : IQuery<bool>
    {
        public sealed class Handler(IReadOnlyStateContainer<Player> state, IMediator mediator)
            : QueryHandler<IsCurrencyAdLimitAvailable, bool>
        {
            /// <summary>
            /// The limit is compared with the uses already made, while GetAdPlacementInfo adds one
            /// to the same number on its own to find the price. Do not add one here as well.
            /// </summary>
            public override bool Handle(IsCurrencyAdLimitAvailable request) =>
                mediator
                    .Dispatch(new GetAdPlacementInfo(request.AdPlace))
                    .IsCurrency(state.State.PaidUses(request.AdPlace));
        }
    }

    /// <summary>Lets the reward screens offer an ad of this placement.</summary>
    public sealed record MoveAdvertisingParamsToLootStorage(AdPlace Place) : ICommand
    {
        public sealed class Handler(ILootStorage lootStorage, IReadOnlyStateContainer<Player> state)
            : CommandHandler<MoveAdvertisingParamsToLootStorage, Unit>
        {
            public override Unit Handle(MoveAdvertisingParamsToLootStorage request)
            {
                // The entry holds the placement and no reward. Watching the ad is not counted
                // here, but by ConfirmAdvertisement.
                lootStorage.Add(new() { AdObject = request.Place }, state.State, AssetsChangeReason.UnknownReason);
                return Unit.Default;
            }
        }
    }

    /// <summary>
    /// Internal, because ConfirmAdvertisement must decide between ad and payment by the same
    /// counter as the limit query.
    /// </summary>
    internal static int AdsWatched(this Player player, AdPlace place) =>
        player.PlayerAds.GetAdDailyCounterByPlace(place.DtoToMetaState());

    /// <summary>
    /// Counts the uses paid with currencies, separately from the watched ads, so using up one limit
    /// leaves the other as it is.
    /// </summary>
    static int PaidUses(this Player player, AdPlace place) =>
        player.PlayerAds.GetCurrencyDailyCounterByPlace(place.DtoToMetaState());

    /// <summary>
    /// When the mobile platform is forced, the rules are given Android whatever the real platform
    /// is. Both placement queries use this, so the list of placements and their settings match.
    /// </summary>
    static PlatformProvider.Platform PlatformOf(IInputDeviceDetector devices) =>
        devices.ForceMobilePlatform ? PlatformProvider.Platform.Android : PlatformProvider.GetPlatform();
}

/// <summary>
/// Wraps the device text in an object for the AdsAvailable script call.
/// </summary>
[JsArgument]
public readonly record struct AdsAvailabilitySettings(string deviceInfo);
