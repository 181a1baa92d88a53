/*
 * Plays the meta game through a Session: a habit reads the client's player or asks queries, and
 * dispatches its command once its conditions hold. The habits can be called singly or drawn from
 * the two arrays, and most do nothing if there is nothing to gain. Random choices come from one
 * seeded generator, so the same calls on the same state repeat them, while one more draw shifts
 * those that follow. Commands go through Ask, which returns at once, or through Run, which runs
 * frames until the command's stream has ended.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Shop;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Payments;
using Pexa.Meta.State;
using static Pexa.Meta.PresentationModels.CurrencyConstants;
using AdPlace = pexaDTO.AdPlace;
using CustomizationType = pexaDTO.CustomizationType;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.Tests;

/// <summary>A player who dispatches only those operations that the screens would allow at the time.</summary>
sealed class HonestPlayer(Session session, int seed = 1)
{
    readonly Random _random = new(seed);

    /// <summary>
    /// Looked up again at each use, so that a condition sees what the commands before it have
    /// changed.
    /// </summary>
    Player Me => session.Player;

    /// <summary>What the player does that also works without the server.</summary>
    public Action[] OfflineHabits =>
        [
            session.AcceptOrders,
            ClaimRoadmap,
            ClaimQuests,
            ClaimStory,
            ClaimPass,
            BuyPassLevel,
            ClaimTokens,
            DressUp,
            WatchAd,
            BuyGold,
            TakeGifts,
        ];

    /// <summary>
    /// All but RefreshShop wrap their command in Assert.Single. Run returns no values for a command
    /// that the server refuses, so a refusal fails the test here.
    /// </summary>
    public Action[] OnlineHabits => [LevelUp, RaisePrestige, Roll, GoShopping, RefreshShop];

    public void PlayMatch(bool wins, string queue = "blitz")
    {
        var status = wins ? pexaDTO.PlayerBattleStatus.Won : pexaDTO.PlayerBattleStatus.Lost;
        // The upper bound of Next is exclusive, so the round is 1, 2 or 3.
        var result = new pexaDTO.CheatFinishBattle
        {
            HeroId = Me.Formations.ActiveHeroId,
            Status = status,
            Round = _random.Next(1, 4),
            Queue = queue,
        };
        // Send goes past the client's operations, so the client's player changes only through what
        // the server pushes. Settle waits for that.
        Assert.True(session.Send(MSP.Request.CHEAT_FINISH_BATTLE, result).success);
        session.Settle();
    }

    public void ClaimRoadmap()
    {
        // The list is a snapshot, so both conditions see the count from before the first claim.
        // With one reward waiting, only the claim by index runs; with three, a random one is
        // claimed by index, and then the command without an index follows.
        var waiting = session.Ask(new RoadmapQuery.GetUnclaimedRewardIndexes()).ToList();
        if (waiting.Count > 0)
            session.Ask(new RoadmapCommand.ClaimRoadmapReward(Any(waiting)));
        if (waiting.Count > 1)
            session.Ask(new RoadmapCommand.ClaimRoadmapReward());
    }

    public void ClaimQuests()
    {
        // Searches the list afresh after each claim, as a claim may change it. The loop ends only
        // because a claimed quest no longer counts as ready.
        while (Me.QuestData.QuestsList.Find(IsReady) is { } quest)
            session.Run(new QuestsCommand.ClaimReward(quest.Id, LootStorageType.None));

        // The check for an empty quest comes first, so that the condition is never asked for one.
        bool IsReady(Quest quest) =>
            !quest.IsEmpty()
            && !quest.Done
            && quest.Progress >= session.Ask(new QuestsQuery.GetQuestCondition(quest.Id));
    }

    public void ClaimStory()
    {
        // The current level itself is left out: at level 3, chapters 1 and 2 are claimed.
        for (var chapter = 1; chapter < Me.PlayerProgress.Story.Level; chapter++)
        {
            if (!Me.IsStoryRewardClaimed(chapter))
                session.Run(new StoryCommand.ClaimStoryReward(chapter));
        }
    }

    /// <summary>Claims only the newest level, so that something is left to claim when the season ends.</summary>
    public void ClaimPass()
    {
        // The check and the claim get the same level and the same paid flag, so both concern the
        // same reward. At level 0 there is none to claim.
        var season = Me.FandraPassSeason;
        if (season.Level > 0 && !Me.IsFandraPassRewardClaimed(season.Level, season.Paid))
            session.Run(new FandraPassCommand.ClaimReward(season.Level, season.Paid));
        // Covers both a missing reward and a reward without loot.
        var hasBox = session.Ask(new FandraPassQuery.GetFandraPassInfiniteReward())?.Loot != null;
        if (hasBox && session.Ask(new FandraPassQuery.IsFandraPassInfiniteRewardLimitAvailable()))
            session.Run(new FandraPassCommand.ClaimReward(claimAll: false, claimInfiniteReward: true));
    }

    public void BuyPassLevel()
    {
        // Asks for the next level, such as 5 for a player at 4. At the highest level this returns
        // before a cost is asked for that doesn't exist.
        var level = Me.FandraPassSeason.Level + 1;
        if (level > session.Ask(new FandraPassQuery.GetFandraPassMaxLevel()))
            return;
        if (Me.IsEnoughCurrency(session.Ask(new FandraPassQuery.GetFandraPassLevelsCost(level))))
            session.Run(new FandraPassCommand.FandraPassLevelUpCommand(level));
    }

    public void ClaimTokens()
    {
        // Asked again after each claim, so several tokens that are due are claimed one after the
        // other.
        while (session.Ask(new PrestigeQuery.IsNewTokenAvailable(0)))
            session.Run(new PrestigeCommand.ClaimPrestigeTokenPoints());
    }

    public void DressUp()
    {
        var hero = Any(Heroes());
        var colors = session.Ask(new HeroQuery.GetHeroCustomizationColors(hero.HeroId));
        session.Ask(
            new HeroCommand.ApplyHeroStyle(
                hero,
                skinColorId: Any(colors.SkinColors),
                hairColorId: Any(colors.HairColors)
            )
        );
        session.Ask(
            new ProfileCommand.ApplyProfileCustomization(
                Owned(CustomizationType.Avatar),
                Owned(CustomizationType.Frame),
                Owned(CustomizationType.Bg)
            )
        );
        // Slots are drawn from 0 to 7. The removal below draws again, so it may hit the slot just
        // filled or another one.
        session.Ask(
            new CustomizationCommand.SetCustomizeToWheelSlotCommand(
                _random.Next(8),
                Owned(CustomizationType.Emoji),
                CustomizationWheelType.Emoji
            )
        );
        session.Ask(new CustomizationCommand.RemoveCustomizeWheelSlotCommand(_random.Next(8)));
        // The default pickups join the player's own skins, so there is something to choose even if
        // the player owns none.
        var skins = Me.CustomizationByType(CustomizationType.PickupSkin)
            .Concat(session.Ask(new CustomizationQuery.GetDefaultPickups()).Values.Select(skin => skin.Id));
        session.Ask(
            new CustomizationCommand.ChangePickupCustomizationCommand(
                session.Ask(new CustomizationQuery.GetPickupById(Any(skins)))
            )
        );

        // Any throws on an empty list, so the player must own at least one item of each type used
        // here.
        int Owned(CustomizationType type) => Any(Me.CustomizationByType(type));
    }

    public void WatchAd() => Watch(Any([AdPlace.AdShopBonusReward, AdPlace.AdBattleReward]));

    public void BuyGold()
    {
        // Asks for a quote for 1 to 29 gold, and hands that same quote to the exchange.
        var quote = session.Ask(
            new CurrencyQuery.AdditionalCurrencyPurchase(new Dictionary<int, int> { [GOLD] = _random.Next(1, 30) })
        );
        session.Ask(new CurrencyCommand.ExchangeCurrency(quote));
    }

    public void TakeGifts()
    {
        // Copied first, because taking a gift may change which offers are available.
        foreach (var offer in session.Ask(new FreeOfferQuery.GetAvailableFreeOffers()).ToList())
            session.Ask(new FreeOfferCommand.GiveFreeReward(offer.Id));
    }

    public void LevelUp()
    {
        foreach (var hero in Heroes().Where(hero => !hero.IsMaxLevel))
        {
            // Heroes at their highest level are filtered out above, so a next step is taken for
            // granted.
            var step = session.Ask(new HeroQuery.GetHeroLevelUpSettings(hero))!;
            // The balance is read for each hero in turn, so what an earlier hero has cost is
            // already taken into account.
            if (hero.Cards >= step.CardsToLevelUp && Me.IsEnoughCurrency(step.Price))
                Assert.Single(
                    session.Run(
                        new HeroCommand.LevelUpHero(hero, session.Ask(new HeroQuery.GetHeroLevelUpReward(hero)))
                    )
                );
        }
    }

    public void RaisePrestige()
    {
        // Tries a single random hero. Only one at the highest hero level and below the highest
        // prestige goes on to the questions of blocker and cost, both asked for the prestige the
        // hero has now.
        var hero = Any(Heroes());
        if (!hero.IsMaxLevel || hero.Prestige == session.Ask(new PrestigeQuery.GetPrestigeMaxLevel()))
            return;
        var isOpen = session.Ask(new PrestigeQuery.GetPrestigeLevelBlocker(hero.Prestige)).Unlocked;
        if (isOpen && Me.IsEnoughCurrency(session.Ask(new PrestigeQuery.GetPrestigeLvlUpCost(hero.Prestige))))
            Assert.Single(session.Run(new PrestigeCommand.LevelUpHeroPrestige(hero.DynamicHeroModel!())));
    }

    public void Roll()
    {
        foreach (var banner in session.Ask(new GachaQuery.GetAllActiveGachaQuery()))
        {
            var buttons = session.Ask(new GachaQuery.GetGachaSettings(banner.Id)).RollButtonSettings;
            // Leaves out buttons that need an ad or have no price. Of the rest the one with the
            // most rolls wins: if 1 and 10 rolls are affordable, it is 10. If none is, the banner
            // is skipped.
            var affordable = buttons.Where(button =>
                button is { WithAd: false, Price: { } price } && Me.IsEnoughCurrency(price)
            );
            if (affordable.MaxBy(button => button.RollsCount) is { } best)
                Assert.Single(session.Run(new GachaCommand.RollGachaCommand(banner.Id, best, best.Price)));
        }
    }

    public void GoShopping()
    {
        var section = Any([ShopType.DailyShop, ShopType.CurrenciesShop]);
        var offers = session.Ask(new ShopQuery.GetOffers(section)).Where(offer => IsForSale(section, offer)).ToList();
        if (offers.Count > 0)
            Assert.Single(session.Run(new ShopCommand.BuyOffer(Any(offers), PurchaseSource.Shop, section)));
    }

    public void RefreshShop()
    {
        // The refresh is paid for with an ad, so it is skipped once the daily limit of that ad
        // place is used up.
        if (Watch(AdPlace.AdShopRefreshDaily))
            session.Run(new ShopCommand.ShopRefresh(ShopType.DailyShop));
    }

    /// <summary>Does what the timers of the menus ask for at midnight.</summary>
    public void GreetNewDay()
    {
        // Unlike RefreshShop, this renews the daily shop without an ad.
        session.Run(new FandraPassCommand.UpdateFandraPass());
        session.Run(new ShopCommand.ShopRefresh(ShopType.DailyShop));
        session.Run(
            new AdvertisementCommand.RefreshAdsDailyTime(session.Ask(new AdvertisementQuery.GetAvailableAdPlacements()))
        );
        if (session.Ask(new PrestigeQuery.IsPrestigeFeatureUnlocked()))
            session.Run(new PrestigeCommand.RefreshPrestigeBarLimit());
    }

    /// <summary>
    /// Throws if there are no choices, so callers check first or rely on a list that can't be
    /// empty.
    /// </summary>
    public T Any<T>(IEnumerable<T> choices) => _random.GetItems([.. choices], 1)[0];

    /// <summary>
    /// Returns false without dispatching anything if the daily limit is reached. The loot is
    /// generated before the command, which has to confirm exactly that loot.
    /// </summary>
    bool Watch(AdPlace place)
    {
        if (!session.Ask(new AdvertisementQuery.IsDailyAdLimitAvailable(place)))
            return false;
        var loot = session.Ask(new AdvertisementQuery.GenerateAdvertisingLoot(place));
        session.Run(new AdvertisementCommand.ConfirmAdvertisement(place, loot, LootStorageType.None));
        return true;
    }

    /// <summary>
    /// An offer needs a price in a currency the player can pay, and loot not yet owned. In a daily
    /// section it must also match a slot of the player's shop that isn't bought; other sections
    /// skip that test.
    /// </summary>
    bool IsForSale(ShopType section, ShopOfferModel offer)
    {
        if (offer.Price == null || !Me.IsEnoughCurrency(offer.Price) || offer.Loot.IsOwnedBy(Me))
            return false;
        return !section.IsDaily()
            || Me.Shop.GetOffersSection(section).OffersList.Any(slot => slot.Id == offer.Id && !slot.Bought);
    }

    IEnumerable<IHeroUnitModel> Heroes() => session.Get<IHeroUnitsCollection>().GetFilteredCollection(unlocked: true);
}
