/*
 * Tests that the server refuses what a player may not do, and that no request breaks it when its
 * message is empty. The first test runs a table of request, message and expected error against
 * Pip, and compares the stored player with a copy from before after each row. The second gives
 * each request a client of its own and judges by the server's log, not by the answers. Buy keeps
 * the shop rows of the table short.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Pexa.Meta.Network;
using Pexa.Servers;
using pexaDTO;
using static Pexa.Meta.Network.MSP.Request;
using Enum = System.Enum;
using GeneralError = quibDTO.RequestErrorCode;

namespace Kestro.Tests;

/// <summary>
/// Enum needs its alias because Google.Protobuf.WellKnownTypes has a type of that name too. The
/// table uses System.Enum as the type of its errors since they come from two enums,
/// RequestErrorCode and GeneralError.
/// </summary>
public sealed class RefusalTests : ServerTest
{
    /// <summary>
    /// Rows for the same request tell its checks apart. Hero 1 to level 99 with 100 gold is an
    /// InvalidHero, while level 2 without any payment is an InvalidPriceRequested. Banner 2 with no
    /// ButtonIndex, which protobuf reads as 0, fails on the price, but with ButtonIndex 2 the
    /// request itself is invalid. When adding a row, pick values that reach the check you mean, as
    /// an earlier one may answer first.
    /// </summary>
    [Fact]
    public void What_is_not_paid_owned_or_reached_is_refused_and_changes_nothing()
    {
        // Some values in the table are there for their form. The promo code "constructor" is a
        // name that plain JavaScript objects inherit, and it must count as no code at all, unlike
        // "STALE", which is known but expired. A name of four spaces is not empty, yet it is
        // refused. The setting of 20,000 characters is over the limit, while LoginTests stores one
        // of 14,668.
        var shelf = Pip.Stored.Shop.Offers[0];
        // Its row sends the id and the price just as they are stored, so the expected ExpiredOffer
        // cannot come from a wrong id or price.
        var shards = shelf.Offers[1];
        (MSP.Request Request, IMessage Message, Enum Error)[] lies =
        [
            (
                LEVEL_UP_HERO,
                new LevelUpHeroRequest
                {
                    HeroId = 1,
                    NewLevel = 99,
                    Currencies = { Amount(Gold, 100) },
                },
                RequestErrorCode.InvalidHero
            ),
            (
                LEVEL_UP_HERO,
                new LevelUpHeroRequest { HeroId = 1, NewLevel = 2 },
                RequestErrorCode.InvalidPriceRequested
            ),
            (LEVEL_UP_PRESTIGE_HERO, new LevelUpPrestigeHeroRequest { HeroId = 1 }, RequestErrorCode.InvalidHero),
            (CHOOSE_HERO, new ChooseHeroRequest { HeroId = 10 }, RequestErrorCode.InvalidHero),
            (
                APPLY_HERO_STYLE,
                new ApplyHeroStyleRequest
                {
                    HeroId = 1,
                    Customization = new() { SkinId = 1 },
                },
                RequestErrorCode.InvalidSkin
            ),
            (
                APPLY_HERO_STYLE,
                new ApplyHeroStyleRequest
                {
                    HeroId = 1,
                    Customization = new() { ShaderId = 1 },
                },
                RequestErrorCode.InvalidSkin
            ),
            (
                CHANGE_CUSTOMIZATION,
                new ChangeCustomizationRequest
                {
                    AvatarId = 1,
                    FrameId = 1,
                    BackgroundId = 8,
                },
                RequestErrorCode.InvalidPlayerBackground
            ),
            (CHANGE_PICKUP_SKIN, new PickupCustomization { Pickup = 1, Skin = 14 }, RequestErrorCode.InvalidPickupSkin),
            (
                CHANGE_PICKUP_SKIN,
                new PickupCustomization { Pickup = 2, Skin = 10 },
                RequestErrorCode.IncompatibleCustomization
            ),
            (CHANGE_VICTORY_TAUNT, new Int32Value { Value = 5 }, RequestErrorCode.InvalidTaunt),
            (REMOVE_CUSTOMIZATION_WHEEL, new Int32Value { Value = 8 }, RequestErrorCode.WheelPositionOutOfRange),
            (CHANGE_NAME, new ChangeNameRequest { NewName = "    " }, RequestErrorCode.InvalidDisplayName),
            (CHANGE_NAME, new ChangeNameRequest { NewName = "<b>Pip" }, RequestErrorCode.InvalidDisplayName),
            (
                BUY_SHOP_OFFER,
                Buy(ShopType.CurrenciesShop, 8001, Amount(Ruby, 1)),
                RequestErrorCode.InvalidPriceRequested
            ),
            (BUY_SHOP_OFFER, Buy(ShopType.CurrenciesShop, 8002, Amount(4, 10)), GeneralError.NotEnoughCurrency),
            (BUY_SHOP_OFFER, Buy(ShopType.CurrenciesShop, 8005), RequestErrorCode.InvalidShopOffer),
            (BUY_SHOP_OFFER, Buy(ShopType.PromoShop, 9003, Amount(Ruby, 40)), RequestErrorCode.InvalidShopOffer),
            (
                BUY_SHOP_OFFER,
                Buy(ShopType.DailyShop, shards.Id, [.. shards.Offer.Price]),
                RequestErrorCode.ExpiredOffer
            ),
            (
                EXCHANGE_CURRENCY,
                new CurrencyExchangeRequest { NeededCurrency = { Amount(Ruby, 1000) } },
                RequestErrorCode.InvalidPriceRequested
            ),
            (EXCHANGE_TOKEN_POINTS, new Empty(), GeneralError.NotEnoughCurrency),
            (
                ROLL_GACHA,
                new RollGachaRequest { Button = new() { BannerId = 2 } },
                RequestErrorCode.InvalidPriceRequested
            ),
            (
                ROLL_GACHA,
                new RollGachaRequest
                {
                    Button = new() { BannerId = 2, ButtonIndex = 2 },
                },
                RequestErrorCode.InvalidGachaRequest
            ),
            (CONFIRM_AD, new ConfirmAdRequest { Place = AdPlace.AdPrestigeBarCdSkip }, RequestErrorCode.InvalidAdOffer),
            (
                CONFIRM_AD,
                new ConfirmAdRequest { Place = AdPlace.AdQuestSkip, QuestId = 1064 },
                RequestErrorCode.InvalidAdOffer
            ),
            (CLAIM_FREE_OFFER, new Int32Value { Value = 2048 }, RequestErrorCode.InvalidFreeOffer),
            (
                CLAIM_ORTELL_PATH_REWARD,
                new ClaimOrtellPathRewardRequest { SingleReward = 1 },
                RequestErrorCode.OrtellPathRewardIsNotAccessible
            ),
            (
                CLAIM_STORY_REWARD,
                new ClaimStoryRewardRequest { SingleReward = 1 },
                RequestErrorCode.OrtellPathRewardIsNotAccessible
            ),
            (QUEST_CLAIM_REWARD, new Int32Value { Value = 1011 }, RequestErrorCode.QuestInvalid),
            (FANDRA_PASS_BUY, new FandraPassBuyRequest(), RequestErrorCode.FandraPassInvalid),
            (
                FANDRA_PASS_CLAIM_REWARD,
                new FandraPassClaimRewardRequest
                {
                    SeasonId = 1,
                    Single = new() { Level = 1 },
                },
                RequestErrorCode.FandraPassInvalid
            ),
            (
                FANDRA_PASS_CLAIM_REWARD,
                new FandraPassClaimRewardRequest { SeasonId = 1, Infinite = 1 },
                RequestErrorCode.FandraPassInvalid
            ),
            (ACCEPT_PENDING_ORDER, new quibDTO.AcceptOrderRequest { Id = 1 }, GeneralError.PendingOrderNotFound),
            (USE_PROMO_CODE, new StringValue { Value = "STALE" }, RequestErrorCode.PromoCodeExpired),
            (USE_PROMO_CODE, new StringValue { Value = "constructor" }, RequestErrorCode.PromoCodeInvalid),
            (
                MAKE_PURCHASE,
                new MakePurchaseRequest { PurchaseId = 3, Data = """{"pack_id":"rubies_100","transaction_id":"a"}""" },
                RequestErrorCode.PurchaseIsNotValid
            ),
            (
                SET_SETTINGS,
                new quibDTO.SetSettingsRequest { UserSettings = { ["lang"] = new string('?', 20_000) } },
                GeneralError.InvalidSettings
            ),
            (
                CHEAT_CURRENCIES,
                new CheatCurrencies { Currencies = { Amount(Ruby, 1) } },
                GeneralError.NotEnoughPermissions
            ),
        ];
        // One copy serves all rows, because no row may change the player. That also makes their
        // order unimportant. A row that did change something would make the later ones fail as
        // well, so look at the first failure.
        var before = Pip.Stored;
        // Assert.All goes on after a failing row and reports all failures together, which a plain
        // loop would not do.
        Assert.All(
            lies,
            lie =>
            {
                // Try returns a plain number, so the boxed enum value is converted to one,
                // whichever of the two enums it belongs to.
                Assert.Equal(Convert.ToInt32(lie.Error), Pip.Try(lie.Request, lie.Message));
                // Checking after each row catches a request that takes the payment first and
                // refuses afterwards.
                Assert.Equal(before, Pip.Stored);
            }
        );
    }

    [Fact]
    public void Every_request_has_a_handler_that_copes_with_an_empty_message()
    {
        // Without this, requests such as CHEAT_CURRENCIES would end at NotEnoughPermissions, as in
        // the table above, and their handlers would not see the empty message.
        Server.IsTester = true;
        // The list comes from the public fields of MSP.Request, so a new request is tested without
        // a change here. GetValue(null) reads static fields and would throw on an instance field.
        // OfType leaves out values of other types.
        var requests = typeof(MSP.Request).GetFields().Select(field => field.GetValue(null)).OfType<MSP.Request>();
        foreach (var request in requests)
        {
            // The device is named after the request, so each one starts with a new player and a
            // connection of its own, and nothing that one request does can spoil the next.
            using var client = new BareClient(Server, $"{request}").Create();
            // The result is dropped on purpose: an empty message may well be refused, as long as
            // the server copes.
            client.Try(request);
        }
        // A handler that fails shows up here as a logged error.
        Assert.Empty(Box.Logged(Engine.Hosting.LogLevel.Error));
        // This warning stands for a request without a handler. The text is compared literally, so
        // it has to match what the server logs.
        Assert.DoesNotContain(Box.Logged(Engine.Hosting.LogLevel.Warning), line => line.Contains("is unknown here"));
    }

    /// <summary>
    /// Without a price the list stays empty, as in the row for offer 8005. The inner braces add the
    /// whole array to the message's existing Price list.
    /// </summary>
    static BuyShopOfferRequest Buy(ShopType section, int id, params Currency[] price) =>
        new()
        {
            ShopType = section,
            OfferId = id,
            Price = { price },
        };
}
