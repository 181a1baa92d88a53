/*
 * Handles one use of an ad placement, whether by watching an ad or by paying currencies. The place
 * must be among those offered to the player. The handler then gives the prize, counts and charges
 * the use, and applies the effect that belongs to the place. The first two steps work on the same
 * ad entry and on the placement's terms, which are fetched once beforehand.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ConfirmAd : MetaHandler<ConfirmAdRequest>
{
    sealed record Bonus(int AdsNeeded);

    sealed record Placement(Bonus? ExtraRewardInfo, int? WithAdLimit, int? WithCurrencyLimit, Price? CurrencyCost);

    sealed record Prize(Loot? Loot, int NewSeed);

    protected override IMessage? Handle(MetaCall call, ConfirmAdRequest request)
    {
        MetaError.Unless(AdPlaces.Offered(call).Contains(request.Place), RequestErrorCode.InvalidAdOffer);
        var entry = AdPlaces.EntryOf(call.Player, request.Place);
        // The counter holds past uses, so adding one asks for the terms of the coming use: after
        // two paid uses, those of the third.
        var placement = call.Rules.Call<Placement>(
            "getAdPlacementInfo",
            new { AdPlace = request.Place, DailyWithCurrencyCounter = entry.WithCurrencyCounter + 1 }
        );
        GivePrize(call, entry, placement);
        CountUse(call, entry, placement, request.Cost);
        ApplyEffect(call, request);
        return null;
    }

    /// <summary>
    /// Lets the rules generate loot from the shared ad seed. The new seed is kept even if there is
    /// no loot.
    /// </summary>
    static void GivePrize(MetaCall call, PlayerAdEntry entry, Placement placement)
    {
        var ads = call.Player.PlayerAds;
        var adsWatched = entry.ClaimCounter + 1;
        var prize = call.Rules.Call<Prize>(
            "generateAdLoot",
            new
            {
                PlayerProgress = call.Progress,
                AdPlace = entry.Place,
                ads.Seed,
                ClaimCounter = adsWatched,
            }
        );
        ads.Seed = prize.NewSeed;
        if (prize.Loot != null)
            Orders.AddLoot(call, prize.Loot);
        // With three ads needed, the first two claims store 1 and 2, and the third stores 0, so
        // the cycle starts over. Without a bonus the counter stays as it is.
        if (placement.ExtraRewardInfo is { } bonus)
            entry.ClaimCounter = adsWatched < bonus.AdsNeeded ? adsWatched : 0;
    }

    /// <summary>Counts the use of an ad placement. The player first uses up the ads of the day, and then pays with
    /// currencies. A missing limit means no limit.</summary>
    static void CountUse(MetaCall call, PlayerAdEntry entry, Placement placement, AdCost? cost)
    {
        // With a limit of 2, the first two uses count as ads and the third falls through to
        // currencies. Without a limit this branch is taken for as long as the counter stays below
        // int.MaxValue.
        if (entry.WithAdCounter < (placement.WithAdLimit ?? int.MaxValue))
        {
            // An unlimited placement leaves the counter alone, so it can't creep up to that bound.
            entry.WithAdCounter += placement.WithAdLimit == null ? 0 : 1;
            call.Count(Counters.Ads);
            return;
        }
        MetaError.Unless(
            entry.WithCurrencyCounter < (placement.WithCurrencyLimit ?? int.MaxValue),
            RequestErrorCode.InvalidAdOffer
        );
        entry.WithCurrencyCounter++;
        Wallet.Pay(call.Player, placement.CurrencyCost ?? [], cost?.Currencies ?? []);
    }

    /// <summary>
    /// Places that aren't listed here have no effect beyond the prize and the count.
    /// </summary>
    static void ApplyEffect(MetaCall call, ConfirmAdRequest request)
    {
        switch (request.Place)
        {
            case AdPlace.AdShopRefreshDaily:
                // Time 0 lies in the past, which makes the shelf due; the new offers aren't dealt
                // here.
                ShopShelves.Find(call.Player, ShopType.DailyShop)!.NextRefreshTime = Stamp.At(0);
                break;
            case AdPlace.AdShopRefreshSkinUpgrades:
                ShopShelves.Find(call.Player, ShopType.SkinUpgradesShop)!.NextRefreshTime = Stamp.At(0);
                break;
            case AdPlace.AdQuestsCdSkip:
                // RefreshQuests spends this credit on another set once the daily quests are done.
                call.Notes.PaidQuestDeals++;
                break;
            case AdPlace.AdQuestSkip:
                SkipQuest(call, request.QuestId);
                break;
            case AdPlace.AdGacha:
                MetaError.Unless(
                    Banners.FindButton(call, request.Gacha?.Button) is { WithAd: true },
                    RequestErrorCode.InvalidAdOffer
                );
                // RollGacha removes this entry again when the player takes the free roll.
                call.Player.GachaData.FreeToTake.Add(request.Gacha!.Button);
                break;
        }
    }

    /// <summary>
    /// Raises a quest's progress to its goal but doesn't mark it as done, so the player still
    /// collects the reward through QuestClaimReward.
    /// </summary>
    static void SkipQuest(MetaCall call, int? questId)
    {
        var quest =
            (questId is { } id ? Quests.Find(call.Player, id) : null)
            ?? throw new MetaError(RequestErrorCode.InvalidAdOffer);
        // A daily premium quest needs the paid season pass, and any quest that isn't daily must
        // belong to the current chapter.
        var isOpen = Quests.IsDaily(quest)
            ? !quest.Premium || call.Player.FandraPassSeason.Paid
            : Quests.IsInCurrentChapter(call, quest);
        MetaError.Unless(isOpen, RequestErrorCode.InvalidAdOffer);
        quest.Progress = Quests.GoalOf(call, quest);
    }
}
