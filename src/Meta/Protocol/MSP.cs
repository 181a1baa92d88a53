/*
 * Declares the commands as two closed sets of static instances, requests that the client sends and
 * events that the server raises. MainServerProtocolDefinitionContainer imports both sets with
 * using static and gives each command a row with its message types and tags, in the same order as
 * here. A new command therefore needs a field here and a row there. Since both sets are imported
 * side by side, a name used in both would be ambiguous in those rows.
 */
using Kestro.Networking;

namespace Pexa.Meta.Network;

/// <summary>The commands of the main server's protocol. <see cref="MSPContainer"/> knows their messages and
/// tags.</summary>
public static class MSP
{
    /// <summary>
    /// Callers can't make requests of their own, because the class is sealed and its constructor is
    /// private. They pass one of these instances instead.
    /// </summary>
    public sealed class Request : ServerRequest
    {
        /// <summary>
        /// Because of nameof, the string given to the base class is the field's own name, here
        /// "GET_ACCOUNT_STATUS". Renaming a field therefore changes the command's name as well, not
        /// just the C# identifier.
        /// </summary>
        public static readonly Request GET_ACCOUNT_STATUS = new(nameof(GET_ACCOUNT_STATUS));
        public static readonly Request GET_ACCOUNTS = new(nameof(GET_ACCOUNTS));
        /// <summary>
        /// Linking and unlinking both answer with an ExtendedPlayer, so the caller gets player data
        /// back without a second request.
        /// </summary>
        public static readonly Request LINK_ACCOUNT = new(nameof(LINK_ACCOUNT));
        public static readonly Request UNLINK_ACCOUNT = new(nameof(UNLINK_ACCOUNT));
        public static readonly Request REFRESH_AD = new(nameof(REFRESH_AD));
        public static readonly Request LOG = new(nameof(LOG));
        public static readonly Request BATTLE_TECH_STATS = new(nameof(BATTLE_TECH_STATS));
        /// <summary>
        /// The answers of the cheats differ. Some return the Player, some just a part such as
        /// PlayerProgress or Shop, and some Empty, in which case the reply holds nothing to update
        /// the client from.
        /// </summary>
        public static readonly Request CHEAT_AB = new(nameof(CHEAT_AB));
        public static readonly Request CHEAT_BATTLE_DATA = new(nameof(CHEAT_BATTLE_DATA));
        public static readonly Request CHEAT_GET_MM_LOG_FILE_LINK = new(nameof(CHEAT_GET_MM_LOG_FILE_LINK));
        public static readonly Request CHEAT_PLATFORM = new(nameof(CHEAT_PLATFORM));
        public static readonly Request CHEAT_PLAYER_COUNTERS = new(nameof(CHEAT_PLAYER_COUNTERS));
        public static readonly Request CHEAT_PRESET = new(nameof(CHEAT_PRESET));
        public static readonly Request CHEAT_SKIP_TUTORIAL = new(nameof(CHEAT_SKIP_TUTORIAL));
        /// <summary>
        /// This one lacks the CHEAT_ prefix of its neighbours, so a test on the prefix would miss
        /// it. Its row matches that of CREATE_PLAYER apart from the message sent.
        /// </summary>
        public static readonly Request CREATE_CHEATER_PLAYER = new(nameof(CREATE_CHEATER_PLAYER));
        public static readonly Request CHEAT_ALL_CONTENT = new(nameof(CHEAT_ALL_CONTENT));
        public static readonly Request CHEAT_CHARGE_LOOT = new(nameof(CHEAT_CHARGE_LOOT));
        public static readonly Request CHEAT_CURRENCIES = new(nameof(CHEAT_CURRENCIES));
        public static readonly Request CHEAT_CUSTOMIZATION = new(nameof(CHEAT_CUSTOMIZATION));
        public static readonly Request CHEAT_HERO = new(nameof(CHEAT_HERO));
        public static readonly Request CHEAT_HERO_PRESTIGE_LEVEL = new(nameof(CHEAT_HERO_PRESTIGE_LEVEL));
        public static readonly Request CHEAT_PAID_FANDRA_PASS = new(nameof(CHEAT_PAID_FANDRA_PASS));
        public static readonly Request CHEAT_PENDING_ORDER = new(nameof(CHEAT_PENDING_ORDER));
        public static readonly Request CHEAT_PLAYER_PROGRESS = new(nameof(CHEAT_PLAYER_PROGRESS));
        public static readonly Request CHEAT_ERASE_AUTH = new(nameof(CHEAT_ERASE_AUTH));
        public static readonly Request CHEAT_RESET_PLAYER = new(nameof(CHEAT_RESET_PLAYER));
        public static readonly Request CHEAT_PLAYER_ID = new(nameof(CHEAT_PLAYER_ID));
        /// <summary>
        /// Has the same message types and tag as REFRESH_PRESTIGE_BAR, but its row doesn't list
        /// InvalidPrestigeBarRefreshTime, which the regular command does.
        /// </summary>
        public static readonly Request CHEAT_REFRESH_PRESTIGE_BAR = new(nameof(CHEAT_REFRESH_PRESTIGE_BAR));
        public static readonly Request CHEAT_SET_PRESTIGE_BAR = new(nameof(CHEAT_SET_PRESTIGE_BAR));
        public static readonly Request CHEAT_FINISH_BATTLE = new(nameof(CHEAT_FINISH_BATTLE));
        public static readonly Request CHEAT_QUEST = new(nameof(CHEAT_QUEST));
        public static readonly Request CHEAT_PROMO = new(nameof(CHEAT_PROMO));
        public static readonly Request CHEAT_REFRESH_SHOP = new(nameof(CHEAT_REFRESH_SHOP));
        public static readonly Request CHEAT_SOCIAL_PROFILE_STATISTIC = new(nameof(CHEAT_SOCIAL_PROFILE_STATISTIC));
        public static readonly Request CHEAT_ADD_FAKE_TEAMMATE = new(nameof(CHEAT_ADD_FAKE_TEAMMATE));
        public static readonly Request PING = new(nameof(PING));
        public static readonly Request ROLL_GACHA = new(nameof(ROLL_GACHA));
        /// <summary>
        /// Heroes and prestige heroes are levelled by separate commands with their own messages,
        /// though both rows list the same two errors.
        /// </summary>
        public static readonly Request LEVEL_UP_HERO = new(nameof(LEVEL_UP_HERO));
        public static readonly Request LEVEL_UP_PRESTIGE_HERO = new(nameof(LEVEL_UP_PRESTIGE_HERO));
        public static readonly Request REFRESH_PRESTIGE_BAR = new(nameof(REFRESH_PRESTIGE_BAR));
        public static readonly Request GET_QOS_ENDPOINTS = new(nameof(GET_QOS_ENDPOINTS));
        /// <summary>
        /// The reply is a MatchmakingJoinResponse. Status updates have a message of their own,
        /// which comes with the event MATCHMAKER_UPDATE.
        /// </summary>
        public static readonly Request MATCHMAKING_JOIN = new(nameof(MATCHMAKING_JOIN));
        public static readonly Request MATCHMAKING_LEAVE = new(nameof(MATCHMAKING_LEAVE));
        /// <summary>
        /// Creating, joining, kicking, leaving and setting readiness all answer with a BattleTeam.
        /// Sharing the status answers with Empty, and the shared status itself is the message of
        /// the event TEAM_STATUS_SHARE.
        /// </summary>
        public static readonly Request BATTLE_TEAM_CREATE = new(nameof(BATTLE_TEAM_CREATE));
        public static readonly Request BATTLE_TEAM_JOIN = new(nameof(BATTLE_TEAM_JOIN));
        public static readonly Request BATTLE_TEAM_KICK = new(nameof(BATTLE_TEAM_KICK));
        public static readonly Request BATTLE_TEAM_LEAVE = new(nameof(BATTLE_TEAM_LEAVE));
        public static readonly Request BATTLE_TEAM_SET_READINESS = new(nameof(BATTLE_TEAM_SET_READINESS));
        public static readonly Request BATTLE_TEAM_SHARE_STATUS = new(nameof(BATTLE_TEAM_SHARE_STATUS));
        public static readonly Request PROCESS_OFFLINE_BATCH = new(nameof(PROCESS_OFFLINE_BATCH));
        public static readonly Request CREATE_PLAYER = new(nameof(CREATE_PLAYER));
        public static readonly Request GET_PLAYER = new(nameof(GET_PLAYER));
        /// <summary>
        /// Takes a bare string and returns one. Its counterpart SET_VAR has a message of its own,
        /// since it has to carry both a key and a value.
        /// </summary>
        public static readonly Request GET_VAR = new(nameof(GET_VAR));
        /// <summary>
        /// Cancelling returns nothing, whereas scheduling returns a Timestamp, so the two can't
        /// share a handler for the reply.
        /// </summary>
        public static readonly Request CANCEL_SCHEDULED_PROFILE_ERASE = new(nameof(CANCEL_SCHEDULED_PROFILE_ERASE));
        public static readonly Request SCHEDULE_PROFILE_ERASE = new(nameof(SCHEDULE_PROFILE_ERASE));
        public static readonly Request USE_PROMO_CODE = new(nameof(USE_PROMO_CODE));
        public static readonly Request MAKE_PURCHASE = new(nameof(MAKE_PURCHASE));
        public static readonly Request UPDATE_SUBSCRIPTIONS = new(nameof(UPDATE_SUBSCRIPTIONS));
        public static readonly Request BUY_SHOP_OFFER = new(nameof(BUY_SHOP_OFFER));
        public static readonly Request REFRESH_OFFERS = new(nameof(REFRESH_OFFERS));
        public static readonly Request GET_SOCIAL_PROFILE = new(nameof(GET_SOCIAL_PROFILE));
        public static readonly Request GET_FANDRA_PASS = new(nameof(GET_FANDRA_PASS));
        public static readonly Request REFRESH_QUESTS = new(nameof(REFRESH_QUESTS));
        /// <summary>
        /// From here down to SET_VAR the commands carry the Offline tag and answer with Empty. A
        /// caller learns no new state from their replies, so a command that has to return data
        /// doesn't fit into this run.
        /// </summary>
        public static readonly Request ACCEPT_PENDING_ORDER = new(nameof(ACCEPT_PENDING_ORDER));
        public static readonly Request APPLY_HERO_STYLE = new(nameof(APPLY_HERO_STYLE));
        public static readonly Request FANDRA_PASS_BUY = new(nameof(FANDRA_PASS_BUY));
        public static readonly Request CHANGE_CUSTOMIZATION = new(nameof(CHANGE_CUSTOMIZATION));
        public static readonly Request CHANGE_CUSTOMIZATION_WHEEL = new(nameof(CHANGE_CUSTOMIZATION_WHEEL));
        public static readonly Request CHANGE_DEFEAT_TAUNT = new(nameof(CHANGE_DEFEAT_TAUNT));
        public static readonly Request CHANGE_NAME = new(nameof(CHANGE_NAME));
        public static readonly Request CHANGE_PICKUP_SKIN = new(nameof(CHANGE_PICKUP_SKIN));
        public static readonly Request CHANGE_VICTORY_TAUNT = new(nameof(CHANGE_VICTORY_TAUNT));
        public static readonly Request CHOOSE_HERO = new(nameof(CHOOSE_HERO));
        public static readonly Request CLAIM_FREE_OFFER = new(nameof(CLAIM_FREE_OFFER));
        public static readonly Request CLAIM_ORTELL_PATH_REWARD = new(nameof(CLAIM_ORTELL_PATH_REWARD));
        public static readonly Request FANDRA_PASS_CLAIM_REWARD = new(nameof(FANDRA_PASS_CLAIM_REWARD));
        public static readonly Request QUEST_CLAIM_REWARD = new(nameof(QUEST_CLAIM_REWARD));
        public static readonly Request CLAIM_STORY_REWARD = new(nameof(CLAIM_STORY_REWARD));
        public static readonly Request CONFIRM_AD = new(nameof(CONFIRM_AD));
        public static readonly Request EXCHANGE_CURRENCY = new(nameof(EXCHANGE_CURRENCY));
        public static readonly Request EXCHANGE_TOKEN_POINTS = new(nameof(EXCHANGE_TOKEN_POINTS));
        public static readonly Request FANDRA_PASS_LEVEL_UP = new(nameof(FANDRA_PASS_LEVEL_UP));
        /// <summary>
        /// The wheel has several positions, so its command sends a number. The two commands for
        /// taunts below send Empty, as there is nothing to choose.
        /// </summary>
        public static readonly Request REMOVE_CUSTOMIZATION_WHEEL = new(nameof(REMOVE_CUSTOMIZATION_WHEEL));
        public static readonly Request REMOVE_DEFEAT_TAUNT = new(nameof(REMOVE_DEFEAT_TAUNT));
        public static readonly Request REMOVE_VICTORY_TAUNT = new(nameof(REMOVE_VICTORY_TAUNT));
        public static readonly Request SET_VAR = new(nameof(SET_VAR));
        /// <summary>
        /// Takes Empty, returns Empty and has neither tags nor expected errors, so its row gives a
        /// caller nothing to go by except the name.
        /// </summary>
        public static readonly Request ERASE = new(nameof(ERASE));
        public static readonly Request SET_SETTINGS = new(nameof(SET_SETTINGS));
        public static readonly Request UMONEY_CREATE_PAYMENT = new(nameof(UMONEY_CREATE_PAYMENT));
        public static readonly Request PVP_ABORT = new(nameof(PVP_ABORT));
        public static readonly Request PVP_MATCHER_LEAVE = new(nameof(PVP_MATCHER_LEAVE));
        public static readonly Request PVP_SERVER_LIST = new(nameof(PVP_SERVER_LIST));
        public static readonly Request STEAM_GET_USER_INFO = new(nameof(STEAM_GET_USER_INFO));
        public static readonly Request STEAM_INIT_TXN = new(nameof(STEAM_INIT_TXN));

        /// <summary>
        /// Private, so that the fields above remain the complete set of requests.
        /// </summary>
        Request(string name)
            : base(name) { }
    }

    /// <summary>
    /// Built like Request, but with its own base class, so the compiler rejects an event where a
    /// request is expected.
    /// </summary>
    public sealed class Event : ServerEvent
    {
        public static readonly Event APPS_FLYER_UPDATE_EVENT = new(nameof(APPS_FLYER_UPDATE_EVENT));
        /// <summary>
        /// Not to be confused with SOFT_BAN_EVENT, which carries BanRecords instead of BanEventData
        /// and lacks the NoDelay tag.
        /// </summary>
        public static readonly Event BAN_EVENT = new(nameof(BAN_EVENT));
        /// <summary>
        /// This event and the next carry the same message types as the answers to MAKE_PURCHASE and
        /// UPDATE_SUBSCRIPTIONS, so a result can be handled alike whichever way it arrives.
        /// </summary>
        public static readonly Event EXTERNAL_PURCHASE_COMPLETE_EVENT = new(nameof(EXTERNAL_PURCHASE_COMPLETE_EVENT));
        public static readonly Event EXTERNAL_SUBSCRIBE_COMPLETE_EVENT = new(nameof(EXTERNAL_SUBSCRIBE_COMPLETE_EVENT));
        public static readonly Event GACHA_BANNERS_UPDATE_EVENT = new(nameof(GACHA_BANNERS_UPDATE_EVENT));
        public static readonly Event JOIN_ZONE = new(nameof(JOIN_ZONE));
        /// <summary>
        /// Carries a KickEvent and is separate from BATTLE_TEAM_KICK, the request that removes a
        /// member from a team.
        /// </summary>
        public static readonly Event KICK = new(nameof(KICK));
        public static readonly Event MATCHMAKER_UPDATE = new(nameof(MATCHMAKER_UPDATE));
        public static readonly Event PENDING_ORDERS_APPEARED = new(nameof(PENDING_ORDERS_APPEARED));
        public static readonly Event PROMO_OFFERS_UPDATE_EVENT = new(nameof(PROMO_OFFERS_UPDATE_EVENT));
        public static readonly Event PVP_BATTLE_FAILURE_EVENT = new(nameof(PVP_BATTLE_FAILURE_EVENT));
        public static readonly Event PVP_BATTLE_RESULT_EVENT = new(nameof(PVP_BATTLE_RESULT_EVENT));
        public static readonly Event PVP_MATCHER_FAILURE_EVENT = new(nameof(PVP_MATCHER_FAILURE_EVENT));
        public static readonly Event PVP_MATCHER_INVALID_VERSION_EVENT = new(nameof(PVP_MATCHER_INVALID_VERSION_EVENT));
        public static readonly Event PVP_MATCHER_RESULT_EVENT = new(nameof(PVP_MATCHER_RESULT_EVENT));
        public static readonly Event QUEST_REFRESH_EVENT = new(nameof(QUEST_REFRESH_EVENT));
        public static readonly Event SERVER_UNDER_MAINTENANCE = new(nameof(SERVER_UNDER_MAINTENANCE));
        public static readonly Event SOFT_BAN_EVENT = new(nameof(SOFT_BAN_EVENT));
        public static readonly Event TEAM_STATUS_SHARE = new(nameof(TEAM_STATUS_SHARE));
        /// <summary>
        /// Its message is a BattleTeamUpdate, not the BattleTeam that the team requests return, so
        /// a handler can't treat the two alike.
        /// </summary>
        public static readonly Event TEAM_UPDATE = new(nameof(TEAM_UPDATE));
        public static readonly Event UPDATE_CONFIG_EVENT = new(nameof(UPDATE_CONFIG_EVENT));
        public static readonly Event UPDATE_VERSION_EVENT = new(nameof(UPDATE_VERSION_EVENT));

        /// <summary>
        /// Private for the same reason as in Request: events come from the fields above and nowhere
        /// else.
        /// </summary>
        Event(string name)
            : base(name) { }
    }
}
