namespace Pexa.Meta.State;

public enum CustomizationWheelType
{
    Unknown,
    Taunt,
    Emoji,
}

public enum QuestType
{
    HIDDEN_UNKNOWN,
    DAILY_QUEST,
    STORY_QUEST,
}

public enum RoadmapType
{
    RM_STYLE,
    RM_STORY,
    RM_FANDRA_PASS,
}

public enum RewardTypeOneofCase
{
    None = 0,
    CurrencyType = 2,
    HeroShard = 3,
    HeroCard = 4,
}

/// <summary>Why the player's assets have changed. Six of these reasons have other numbers than in the protocol's enum
/// of the same name.</summary>
public enum AssetsChangeReason
{
    UnknownReason = 0,
    HeroLevelUp = 1,
    StyleRoadmapReward = 2,
    BattleReward = 3,
    HeroLevelUpPrestigeLevel = 4,
    QuestReward = 14,
    FandraPassReward = 16,
    FandraPassInfiniteReward = 17,
    QuestWeeklyReward = 18,
    QuestSeasonReward = 19,
    PromoCode = 20,
    BattleOneTimeReward = 22,
    FreeOffer = 27,
    GachaRoll = 30,
    GachaAdRewardLoot = 31,
    GachaRollFreeToTake = 32,
}

/// <summary>The ad placements. The numbers are those of the protocol, which also has number 8 for the gacha.</summary>
public enum AdPlace
{
    Unknown,
    Refresh,
    BonusReward,
    SkipQuestCd,
    SkipQuest,
    SkipPrestigeBarCd,
    BattleReward,
    AdShopRefreshSkinUpgrades,
}

public enum BanType
{
    UnknownBanType,
    Login,
    WrongWorld,
    Support,
}

public enum SubscriptionState
{
    SS_UNKNOWN,
    SS_ACCOUNT_HOLD,
}
