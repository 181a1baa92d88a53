/*
 * Holds the table of the protocol, in which each command of MSP is passed once to Define.
 * DefineRequests covers the commands that have an answer, with the two message types as type
 * arguments, and DefineEvents covers those that the server raises, with a single message type. The
 * using static lines let commands and tags stand here without their class names. The compiler
 * checks that the names exist but not that every command has a row, so a new field in MSP has to
 * be added here by hand.
 */
using Google.Protobuf.WellKnownTypes;
using Kestro.Networking.Proto;
using Kestro.Offline.Proto;
using Kestro.Steam;
using Kestro.UmoneyPayment;
using pexaDTO;
using quibDTO;
using static Pexa.Meta.Network.MSP.Event;
using static Pexa.Meta.Network.MSP.Request;
using static Pexa.Meta.Network.ProtocolTags;
using Timestamp = Kestro.Networking.Proto.Timestamp;

namespace Pexa.Meta.Network;

public sealed partial class MainServerProtocolDefinitionContainer
{
    /// <summary>What is sent, what comes back, the tags, and the errors that the caller is prepared for.</summary>
    void DefineRequests()
    {
        // The first type is sent and the second comes back. The list of errors may be left out, as
        // here, when the caller expects none by name.
        Define<AuthToken, GetAccountStatusResponse>(GET_ACCOUNT_STATUS, [BlockUi]);
        Define<GetAccountRequest, GetAccountResponse>(GET_ACCOUNTS, [BlockUi]);
        // Read in full: a LinkAccountRequest goes out, an ExtendedPlayer comes back, the tag is
        // BlockUi, and AccountOfSameTypeLinked is the one error that the caller is prepared for.
        Define<LinkAccountRequest, ExtendedPlayer>(LINK_ACCOUNT, [BlockUi], ["AccountOfSameTypeLinked"]);
        Define<UnLinkAccountRequest, ExtendedPlayer>(UNLINK_ACCOUNT, [BlockUi]);
        Define<RefreshAdRequest, PlayerAds>(REFRESH_AD, [StateChange], ["InvalidAdOffer"]);
        // Empty is protobuf's message without fields. As an answer it tells the caller that the
        // request went through and nothing more.
        Define<LogRequest, Empty>(LOG, [NonBlocking], ["InvalidLogEvent"]);
        // IgnoreDarkPocket joins another tag in each row that has it: NonBlocking here,
        // StateChange in the others.
        Define<RoundTechMetricAnalyticsRequest, Empty>(BATTLE_TECH_STATS, [NonBlocking, IgnoreDarkPocket]);
        Define<StringValue, Empty>(CHEAT_AB, [StateChange]);
        Define<CheatBattleDataRequest, BattleData>(CHEAT_BATTLE_DATA, [StateChange]);
        Define<CheatGetMMLogFileLinkRequest, StringValue>(CHEAT_GET_MM_LOG_FILE_LINK, [NonBlocking]);
        Define<CheatPlatform, Player>(CHEAT_PLATFORM, [StateChange]);
        Define<PlayerCounters, Empty>(CHEAT_PLAYER_COUNTERS, [StateChange]);
        // Int32Value wraps a single number. The row doesn't say what the number means, so sender
        // and server have to agree on it, and the compiler can't tell two such commands apart.
        Define<Int32Value, Player>(CHEAT_PRESET, [StateChange]);
        Define<Empty, Player>(CHEAT_SKIP_TUTORIAL, [StateChange]);
        // The tags are given as an empty list, not left out, because the errors come after them.
        Define<CreateCheaterPlayerRequest, ExtendedPlayer>(CREATE_CHEATER_PLAYER, [], ["InvalidDeviceHw"]);
        Define<CheatAllContentRequest, Player>(CHEAT_ALL_CONTENT, [StateChange]);
        Define<CheatChargeLootRequest, Player>(CHEAT_CHARGE_LOOT, [StateChange]);
        // The same type goes both ways, so a caller must take care not to mistake the message it
        // sent for the one it received.
        Define<CheatCurrencies, CheatCurrencies>(CHEAT_CURRENCIES, [StateChange]);
        Define<CheatCustomizationRequest, Player>(CHEAT_CUSTOMIZATION, [StateChange]);
        Define<CheatHero, CheatHero>(CHEAT_HERO, [StateChange]);
        Define<CheatHeroPrestigeLevel, Player>(CHEAT_HERO_PRESTIGE_LEVEL, [StateChange]);
        Define<BoolValue, FandraPassPlayerSeason>(CHEAT_PAID_FANDRA_PASS, [StateChange]);
        Define<Int32Value, PendingOrders>(CHEAT_PENDING_ORDER, [StateChange]);
        Define<CheatPlayerProgress, PlayerProgress>(CHEAT_PLAYER_PROGRESS, [StateChange]);
        Define<CheatEraseAuth, Empty>(CHEAT_ERASE_AUTH, [StateChange]);
        Define<Empty, Empty>(CHEAT_RESET_PLAYER, []);
        Define<CheatSetPlayerId, Empty>(CHEAT_PLAYER_ID, [StateChange]);
        Define<Empty, PlayerProgress>(CHEAT_REFRESH_PRESTIGE_BAR, [StateChange]);
        Define<Int32Value, PlayerProgress>(CHEAT_SET_PRESTIGE_BAR, [StateChange]);
        Define<CheatFinishBattle, Empty>(CHEAT_FINISH_BATTLE, [StateChange, IgnoreDarkPocket]);
        Define<CheatQuestRequest, QuestData>(CHEAT_QUEST, [StateChange]);
        Define<CheatPromoOffersRequest, PromoOffers>(CHEAT_PROMO, [StateChange]);
        Define<CheatRefreshShop, Shop>(CHEAT_REFRESH_SHOP, [StateChange]);
        Define<CheatSocialProfileStatsRequest, Empty>(CHEAT_SOCIAL_PROFILE_STATISTIC, [StateChange]);
        Define<CheatFakeTeammateRequest, Empty>(CHEAT_ADD_FAKE_TEAMMATE, [StateChange]);
        // Timestamp is the type from Kestro.Networking.Proto, chosen by the alias at the top.
        // Protobuf's well-known types have a Timestamp too, and without the alias the name would
        // be ambiguous.
        Define<Timestamp, PingResponse>(PING, [NonBlocking]);
        // InvalidPriceRequested and NotEnoughCurrency come as a pair here, in both level-up rows
        // and in BUY_SHOP_OFFER. They are separate cases: the requested price can be refused even
        // when the player has enough.
        Define<RollGachaRequest, RollGachaResponse>(
            ROLL_GACHA,
            [StateChange],
            ["InvalidGachaRequest", "InvalidPriceRequested", "NotEnoughCurrency"]
        );
        Define<LevelUpHeroRequest, LevelUpHeroResponse>(
            LEVEL_UP_HERO,
            [StateChange],
            ["InvalidPriceRequested", "NotEnoughCurrency"]
        );
        Define<LevelUpPrestigeHeroRequest, LevelUpPrestigeHeroResponse>(
            LEVEL_UP_PRESTIGE_HERO,
            [StateChange],
            ["InvalidPriceRequested", "NotEnoughCurrency"]
        );
        Define<Empty, PlayerProgress>(REFRESH_PRESTIGE_BAR, [StateChange], ["InvalidPrestigeBarRefreshTime"]);
        Define<Empty, MatchmakerQosService>(GET_QOS_ENDPOINTS, [NonBlocking]);
        // Leaving shares three of these errors. MatchmakerInvalidRequest and MatchmakerPartOfTeam
        // are listed for joining alone.
        Define<MatchmakingJoinRequest, MatchmakingJoinResponse>(
            MATCHMAKING_JOIN,
            [],
            [
                "MatchmakerIsFailedRequest",
                "MatchmakerIsRejectedRequest",
                "MatchmakerWrongState",
                "MatchmakerInvalidRequest",
                "MatchmakerPartOfTeam",
            ]
        );
        Define<MatchmakingLeaveRequest, MatchmakingLeaveResponse>(
            MATCHMAKING_LEAVE,
            [],
            ["MatchmakerIsFailedRequest", "MatchmakerIsRejectedRequest", "MatchmakerWrongState"]
        );
        // TeamInvalidMatchmakerState is in the rows for creating, joining, kicking, leaving and
        // readiness, so a caller of any of these must be ready for a refusal because of
        // matchmaking.
        Define<BattleTeamCreateRequest, BattleTeam>(
            BATTLE_TEAM_CREATE,
            [BlockUi],
            ["TeamAlreadyMember", "TeamInvalidSettings", "TeamInvalidMatchmakerState", "TeamEmptyId"]
        );
        Define<BattleTeamJoinRequest, BattleTeam>(
            BATTLE_TEAM_JOIN,
            [BlockUi],
            ["TeamAlreadyMember", "TeamEmptyId", "TeamNotFound", "TeamIsFull", "TeamInvalidMatchmakerState"]
        );
        // TeamFailedToCancelMatchmaker appears here and in the rows for leaving and readiness, but
        // not for creating or joining. TeamInsufficientRights is listed for kicking alone.
        Define<BattleTeamKickRequest, BattleTeam>(
            BATTLE_TEAM_KICK,
            [BlockUi],
            [
                "TeamNotFound",
                "TeamNotAMember",
                "TeamInsufficientRights",
                "TeamFailedToCancelMatchmaker",
                "TeamInvalidMatchmakerState",
            ]
        );
        // Sends no team id, yet still answers with a BattleTeam, like the other commands that
        // change a team.
        Define<Empty, BattleTeam>(
            BATTLE_TEAM_LEAVE,
            [BlockUi],
            ["TeamNotFound", "TeamNotAMember", "TeamFailedToCancelMatchmaker", "TeamInvalidMatchmakerState"]
        );
        Define<BattleTeamSetReadinessRequest, BattleTeam>(
            BATTLE_TEAM_SET_READINESS,
            [BlockUi],
            [
                "TeamNotFound",
                "TeamNotAMember",
                "TeamStatusIsSame",
                "TeamFailedToCancelMatchmaker",
                "TeamInvalidMatchmakerState",
                "TeamEmptyId",
            ]
        );
        // Unlike the other team commands this one has no BlockUi tag and returns no team. It also
        // has an error for sharing too often, TeamShareLimitExceeded.
        Define<Empty, Empty>(
            BATTLE_TEAM_SHARE_STATUS,
            [],
            ["TeamNotFound", "TeamNotAMember", "TeamEmptyId", "TeamShareLimitExceeded"]
        );
        Define<OfflineRequestBatch, Empty>(PROCESS_OFFLINE_BATCH, [StateChange]);
        Define<CreatePlayerRequest, ExtendedPlayer>(CREATE_PLAYER, [], ["InvalidDeviceHw"]);
        // The two errors about offline requests are listed apart, so a caller can treat a
        // recoverable failure differently from an unrecoverable one.
        Define<GetPlayerRequest, ExtendedPlayer>(
            GET_PLAYER,
            [],
            ["ServerOverload", "RecoverableOfflineRequestError", "UnrecoverableOfflineRequestError", "InvalidDeviceHw"]
        );
        Define<StringValue, StringValue>(GET_VAR, [NonBlocking]);
        Define<Empty, Empty>(
            CANCEL_SCHEDULED_PROFILE_ERASE,
            [StateChange],
            ["InvalidAccountEraseSettings", "InvalidAccountEraseState"]
        );
        // Expects the same two errors as the cancellation above, but returns a Timestamp.
        Define<Empty, Timestamp>(
            SCHEDULE_PROFILE_ERASE,
            [StateChange],
            ["InvalidAccountEraseSettings", "InvalidAccountEraseState"]
        );
        // The three errors tell an invalid code from an expired one and from one already used, so
        // each can have its own message.
        Define<StringValue, UsePromoCodeResponse>(
            USE_PROMO_CODE,
            [StateChange],
            ["PromoCodeInvalid", "PromoCodeExpired", "PromoCodeUsedAlready"]
        );
        // Lists an error for the purchase and another for its loot, so a purchase can be refused
        // on either ground.
        Define<MakePurchaseRequest, MakePurchaseResponse>(
            MAKE_PURCHASE,
            [StateChange, IgnoreDarkPocket],
            ["PurchaseIsNotValid", "PurchaseLootIsNotValid"]
        );
        Define<Empty, UpdateSubscriptionsResponse>(UPDATE_SUBSCRIPTIONS, [NonBlocking]);
        // OfferBought and ExpiredOffer concern an offer that is no longer to be had,
        // InvalidShopOffer and InvalidShopType a request that doesn't fit. HasPendingOrders is
        // also expected by GET_FANDRA_PASS.
        Define<BuyShopOfferRequest, ShopOfferBuyResult>(
            BUY_SHOP_OFFER,
            [StateChange],
            [
                "NotEnoughCurrency",
                "InvalidPriceRequested",
                "InvalidShopOffer",
                "OfferBought",
                "ExpiredOffer",
                "InvalidShopType",
                "HasPendingOrders",
            ]
        );
        Define<RefreshOffersRequest, Shop>(
            REFRESH_OFFERS,
            [StateChange],
            ["ShopRefreshDisabled", "InvalidShopRefreshTime", "InvalidShopPrice"]
        );
        Define<Int64Value, SocialProfile>(GET_SOCIAL_PROFILE, [BlockUi]);
        Define<Empty, FandraPassRefreshResponse>(
            GET_FANDRA_PASS,
            [StateChange],
            ["FandraPassInvalid", "HasPendingOrders"]
        );
        Define<Empty, QuestData>(REFRESH_QUESTS, [StateChange], ["FandraPassHasExpired", "QuestInvalid"]);
        // Here begin the Offline rows, which run down to SET_VAR. Each has Empty as its answer,
        // and a new row among them should keep to that.
        Define<AcceptOrderRequest, Empty>(
            ACCEPT_PENDING_ORDER,
            [Offline],
            ["InvalidPendingOrder", "PendingOrderNotFound"]
        );
        Define<ApplyHeroStyleRequest, Empty>(APPLY_HERO_STYLE, [Offline], ["InvalidSkin"]);
        Define<FandraPassBuyRequest, Empty>(FANDRA_PASS_BUY, [Offline], ["FandraPassInvalid"]);
        // One message covers avatar, frame and background, and each has its own error, so the
        // caller can tell which of them was refused.
        Define<ChangeCustomizationRequest, Empty>(
            CHANGE_CUSTOMIZATION,
            [Offline],
            ["InvalidPlayerAvatar", "InvalidPlayerFrame", "InvalidPlayerBackground"]
        );
        // Taunts and emojis share the wheel, hence an error for each. WheelPositionOutOfRange is
        // also expected when a position is cleared by REMOVE_CUSTOMIZATION_WHEEL.
        Define<ChangeCustomizationWheelRequest, Empty>(
            CHANGE_CUSTOMIZATION_WHEEL,
            [Offline],
            [
                "InvalidTaunt",
                "InvalidEmoji",
                "IncompatibleCustomization",
                "InvalidWheelValue",
                "WheelPositionOutOfRange",
            ]
        );
        // Has the same types, tag and errors as CHANGE_VICTORY_TAUNT, so the command alone tells
        // which taunt is meant.
        Define<Int32Value, Empty>(CHANGE_DEFEAT_TAUNT, [Offline], ["InvalidTaunt", "IncompatibleCustomization"]);
        Define<ChangeNameRequest, Empty>(CHANGE_NAME, [Offline], ["InvalidPriceRequested", "InvalidDisplayName"]);
        Define<PickupCustomization, Empty>(
            CHANGE_PICKUP_SKIN,
            [Offline],
            ["InvalidPickupSkin", "IncompatibleCustomization"]
        );
        Define<Int32Value, Empty>(CHANGE_VICTORY_TAUNT, [Offline], ["InvalidTaunt", "IncompatibleCustomization"]);
        Define<ChooseHeroRequest, Empty>(CHOOSE_HERO, [Offline], ["InvalidHero"]);
        Define<Int32Value, Empty>(CLAIM_FREE_OFFER, [Offline], ["InvalidFreeOffer"]);
        Define<ClaimOrtellPathRewardRequest, Empty>(
            CLAIM_ORTELL_PATH_REWARD,
            [Offline],
            ["OrtellPathBadRequest", "OrtellPathRewardIsNotAccessible", "OrtellPathBadReward"]
        );
        Define<FandraPassClaimRewardRequest, Empty>(FANDRA_PASS_CLAIM_REWARD, [Offline], ["FandraPassInvalid"]);
        Define<Int32Value, Empty>(QUEST_CLAIM_REWARD, [Offline], ["QuestInvalid"]);
        // Uses the same three OrtellPath errors as CLAIM_ORTELL_PATH_REWARD, so code that handles
        // those errors serves both commands.
        Define<ClaimStoryRewardRequest, Empty>(
            CLAIM_STORY_REWARD,
            [Offline],
            ["OrtellPathBadRequest", "OrtellPathRewardIsNotAccessible", "OrtellPathBadReward"]
        );
        Define<ConfirmAdRequest, Empty>(CONFIRM_AD, [Offline], ["InvalidAdOffer"]);
        Define<CurrencyExchangeRequest, Empty>(EXCHANGE_CURRENCY, [Offline]);
        Define<Empty, Empty>(EXCHANGE_TOKEN_POINTS, [Offline]);
        Define<FandraPassLevelUpRequest, Empty>(
            FANDRA_PASS_LEVEL_UP,
            [Offline],
            ["FandraPassInvalid", "FandraPassInvalidLevel"]
        );
        Define<Int32Value, Empty>(REMOVE_CUSTOMIZATION_WHEEL, [Offline], ["WheelPositionOutOfRange"]);
        Define<Empty, Empty>(REMOVE_DEFEAT_TAUNT, [Offline]);
        Define<Empty, Empty>(REMOVE_VICTORY_TAUNT, [Offline]);
        // The length of the key, the length of the value and the value itself are refused with
        // separate errors.
        Define<SetVar, Empty>(SET_VAR, [Offline], ["InvalidVarKeyLen", "InvalidVarValLen", "InvalidVarVal"]);
        Define<Empty, Empty>(ERASE, []);
        // Although it sets something, this row is tagged NonBlocking, not Offline like SET_VAR
        // above.
        Define<SetSettingsRequest, Empty>(SET_SETTINGS, [NonBlocking], ["InvalidRequest", "InvalidSettings"]);
        Define<UMoneyPaymentCreateRequest, UmoneyPaymentCreateResponse>(
            UMONEY_CREATE_PAYMENT,
            [StateChange, IgnoreDarkPocket]
        );
        // Takes the room's id as a plain string, which is what PvpInvalidRoomId refers to.
        Define<StringValue, Empty>(PVP_ABORT, [], ["PvpInvalidRoomId"]);
        Define<BoolValue, Empty>(PVP_MATCHER_LEAVE, [NonBlocking], ["PvpPlayerNotInMatcher"]);
        Define<Int64Value, PvpServerList>(PVP_SERVER_LIST, [NonBlocking], ["PvpTargetNotFound"]);
        Define<Empty, GetUserInfoResponse>(STEAM_GET_USER_INFO, [StateChange, IgnoreDarkPocket]);
        Define<InitTxnRequest, Empty>(STEAM_INIT_TXN, [StateChange, IgnoreDarkPocket]);
    }

    /// <summary>
    /// Events use another overload of Define, with one message type given through typeof. They
    /// answer no request, so there is no second type and no list of errors.
    /// </summary>
    void DefineEvents()
    {
        Define(APPS_FLYER_UPDATE_EVENT, typeof(AppsFlyer), [Event]);
        // Event in these lists is a tag value, not the class MSP.Event. NoDelay is added row by
        // row, so a new event goes without it unless it is named.
        Define(BAN_EVENT, typeof(BanEventData), [Event, NoDelay]);
        Define(EXTERNAL_PURCHASE_COMPLETE_EVENT, typeof(MakePurchaseResponse), [Event, NoDelay]);
        // Has no NoDelay tag, although the event for a completed purchase above has one, so the
        // two aren't tagged alike.
        Define(EXTERNAL_SUBSCRIBE_COMPLETE_EVENT, typeof(UpdateSubscriptionsResponse), [Event]);
        Define(GACHA_BANNERS_UPDATE_EVENT, typeof(GachaBanners), [Event]);
        Define(JOIN_ZONE, typeof(JoinZoneEvent), [Event, NoDelay]);
        Define(KICK, typeof(KickEvent), [Event, NoDelay]);
        Define(MATCHMAKER_UPDATE, typeof(MatchmakingStatusUpdate), [Event]);
        Define(PENDING_ORDERS_APPEARED, typeof(PendingOrdersAppeared), [Event]);
        Define(PROMO_OFFERS_UPDATE_EVENT, typeof(PromoOffers), [Event]);
        // The PvP events from here to PVP_MATCHER_RESULT_EVENT are all tagged NoDelay, failures as
        // well as results.
        Define(PVP_BATTLE_FAILURE_EVENT, typeof(StringValue), [Event, NoDelay]);
        Define(PVP_BATTLE_RESULT_EVENT, typeof(PvpBattleResult), [Event, NoDelay]);
        Define(PVP_MATCHER_FAILURE_EVENT, typeof(PvpMatcherFailure), [Event, NoDelay]);
        // Carries Empty, as does SERVER_UNDER_MAINTENANCE: the arrival of the event is all the
        // information there is.
        Define(PVP_MATCHER_INVALID_VERSION_EVENT, typeof(Empty), [Event, NoDelay]);
        Define(PVP_MATCHER_RESULT_EVENT, typeof(PvpMatcherResult), [Event, NoDelay]);
        Define(QUEST_REFRESH_EVENT, typeof(QuestData), [Event]);
        Define(SERVER_UNDER_MAINTENANCE, typeof(Empty), [Event, NoDelay]);
        Define(SOFT_BAN_EVENT, typeof(BanRecords), [Event]);
        Define(TEAM_STATUS_SHARE, typeof(SharedMatchmakingStatus), [Event]);
        Define(TEAM_UPDATE, typeof(BattleTeamUpdate), [Event]);
        Define(UPDATE_CONFIG_EVENT, typeof(UpdateConfigEvent), [Event]);
        Define(UPDATE_VERSION_EVENT, typeof(UpdateVersion), [Event]);
    }
}
