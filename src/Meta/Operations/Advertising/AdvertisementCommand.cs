/*
 * Records the use of ad placements in the player's state and on the server. ConfirmAdvertisement
 * works offline: it changes the player locally, giving the reward, raising counters, taking the
 * price and updating the shop and the quest, and builds the matching request for the server.
 * RefreshAdsDailyTime goes the other way and takes over the counters that the server returns. The
 * limits and prices come from AdvertisementQuery, and the reward must have been generated by it
 * before the command is sent.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Advertising;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Shop;
using AdPlace = pexaDTO.AdPlace;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.Operations;

public static class AdvertisementCommand
{
    /// <summary>Counts one use of an ad placement. While the player has ads left for the day, it counts as a watched
    /// ad; after that, they pay the placement's price.</summary>
    /// <param name="QuestId">The quest that is completed by the ad.</param>
    public sealed record ConfirmAdvertisement(
        AdPlace Place,
        GenerateAdvertisingLootResult AdvertisingLootResult,
        LootStorageType LootStorageType,
        int? QuestId = null
    ) : IQueuedCommand
    {
        /// <summary>
        /// For an ad that belongs to a shop offer. The offer and its shop type are set together,
        /// because the request to the server names both.
        /// </summary>
        public ConfirmAdvertisement(
            AdPlace place,
            GenerateAdvertisingLootResult result,
            LootStorageType storage,
            ShopOfferModel offer,
            ShopType shopType
        )
            : this(place, result, storage)
        {
            Offer = offer;
            ShopType = shopType;
        }

        /// <summary>
        /// For an ad on a gacha button. It passes None as the loot storage, and has neither an
        /// offer nor a quest.
        /// </summary>
        public ConfirmAdvertisement(
            AdPlace place,
            pexaDTO.GachaButton gachaButton,
            GenerateAdvertisingLootResult result
        )
            : this(place, result, LootStorageType.None) => GachaButton = gachaButton;

        /// <summary>
        /// Null unless the offer constructor was used. ShopType then holds merely its default
        /// value, so check Offer before reading it, as GetOfflineRequest does.
        /// </summary>
        public ShopOfferModel? Offer { get; }
        public ShopType ShopType { get; }
        public pexaDTO.GachaButton? GachaButton { get; }

        public sealed class Handler(
            INetworkConnectionRequestState requests,
            PlayerState playerState,
            IOfflineModificationCommitter committer,
            IMediator mediator
        ) : OfflineQueuedCommandHandler<ConfirmAdvertisement>(requests, playerState, committer)
        {
            protected override void HandleResponse(ConfirmAdvertisement request, Player newState)
            {
                Log.Info("[Advertising] Confirm video ad request start generating.");
                // The next GenerateAdvertisingLoot reads this seed, so it has to move on with each
                // confirmed ad, even when the result holds no loot.
                newState.PlayerAds.MutateSeed(request.AdvertisingLootResult.NewSeed);
                // The loot goes into the same newState as the counters, so that the reward and its
                // cost belong to one change of the player.
                if (request.AdvertisingLootResult.Loot is { } loot)
                    mediator.Dispatch(
                        new AccountCommand.GiveLoot(
                            newState,
                            loot,
                            request.LootStorageType,
                            AssetsChangeReason.UnknownReason
                        )
                    );
                Count(newState, request.Place);

                // The refresh time is set to the past, so that the refresh service fetches new offers at once.
                if (
                    SectionRefreshedBy(request.Place) is { } type
                    && newState.Shop.GetOffersSection(type) is { Exists: true } section
                )
                    section.NextRefreshTime.MutateValue(0);
                // Sets the progress straight to the quest's condition, which completes the quest
                // with this one ad however far it had come.
                if (request.QuestId is { } questId)
                    newState
                        .QuestData.GetQuest(questId)
                        .MutateProgress(mediator.Dispatch(new QuestsQuery.GetQuestCondition(questId)));
            }

            /// <summary>
            /// Describes the same use to the server. The optional parts are filled in only where
            /// they apply, so a plain ad sends nothing but its placement.
            /// </summary>
            protected override MSP.Request? GetOfflineRequest(
                ConfirmAdvertisement request,
                Player state,
                out IMessage? message
            )
            {
                var info = InfoOf(request.Place);
                var confirmation = new pexaDTO.ConfirmAdRequest { Place = request.Place };
                // A cost is sent only when no ad is left for this player state. A placement
                // without currencies then sends an empty list, not a missing cost.
                if (!info.IsAds(state.AdsWatched(request.Place)))
                    confirmation.Cost = new() { Currencies = { info.Currencies ?? [] } };
                if (request.Offer != null)
                    confirmation.Offer = new() { OfferId = request.Offer.Id, ShopType = request.ShopType };
                if (request.GachaButton != null)
                    confirmation.Gacha = new() { Button = request.GachaButton };
                if (request.QuestId is { } questId)
                    confirmation.QuestId = questId;
                message = confirmation;
                return MSP.Request.CONFIRM_AD;
            }

            /// <summary>
            /// Fetches the placement's settings before any counter changes, since the price in them
            /// depends on the number of paid uses so far.
            /// </summary>
            void Count(Player player, AdPlace place)
            {
                var entry = player.PlayerAds.GetOrAddAdEntriesByPlace(place.DtoToMetaState());
                var info = InfoOf(place);
                // Counts towards the extra reward in a cycle, for ads and paid uses alike. With
                // AdsNeeded at 3, the counter runs 0, 1, 2 and then back to 0 on the third use.
                if (info.ExtraRewardInfo is { } bonus)
                    entry.ClaimCounter = entry.ClaimCounter + 1 < bonus.AdsNeeded ? entry.ClaimCounter + 1 : 0;

                var withAd = info.IsAds(entry.WithAdCounter);
                Log.Info(
                    $"[Advertising] Ad place {place}. With ad {withAd}. Daily limit exist {info.DailyLimit != null}"
                );
                // An ad is counted only where a daily limit exists, as there is nothing to use up
                // otherwise. Without an ad left, the use is paid for if the currency limit still
                // allows it; if not, neither daily counter changes and nothing is spent.
                if (withAd && info.DailyLimit != null)
                    entry.WithAdCounter++;
                else if (!withAd && info.IsCurrency(entry.WithCurrencyCounter))
                {
                    entry.WithCurrencyCounter++;
                    player.SpendCurrency(info.Currencies ?? []);
                }
            }

            AdPlacementInfo InfoOf(AdPlace place) =>
                mediator.Dispatch(new AdvertisementQuery.GetAdPlacementInfo(place));

            /// <summary>
            /// Only these two placements renew a shop section. For all others the result is null,
            /// and the caller leaves the shop alone.
            /// </summary>
            static ShopType? SectionRefreshedBy(AdPlace place) =>
                place switch
                {
                    AdPlace.AdShopRefreshDaily => ShopType.DailyShop,
                    AdPlace.AdShopRefreshSkinUpgrades => ShopType.SkinUpgradesShop,
                    _ => null,
                };
        }
    }

    /// <summary>Lets the server reset the counters of the ad placements whose refresh time has come.</summary>
    public sealed record RefreshAdsDailyTime(IReadOnlyList<AdPlace> AdPlaces) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errors, PlayerState state)
            : OnlineCommandHandler<RefreshAdsDailyTime, pexaDTO.PlayerAds>(executor, errors)
        {
            protected override MSP.Request Request => MSP.Request.REFRESH_AD;

            protected override ValidationResult Validate(RefreshAdsDailyTime command) => ValidationResult.Valid;

            protected override IMessage GetRequestArgs(RefreshAdsDailyTime command) =>
                new pexaDTO.RefreshAdRequest { Place = { command.AdPlaces } };

            /// <summary>
            /// Overwrites the local ad data with the server's answer, so the counters are not reset
            /// on the device before the server has agreed.
            /// </summary>
            protected override void HandleResponse(pexaDTO.PlayerAds response, RefreshAdsDailyTime command) =>
                state.Change(player => PlayerConverter.FillPlayerAds(player.PlayerAds, response));
        }
    }
}
