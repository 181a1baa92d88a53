// Numbers that the game and the protocol fix.

var Currency = { Gold: 1, Ruby: 2, Token: 3, TokenShard: 4, Ticket: 5, Event2: 6, Key: 7, StarKey: 8 };
/**
 * The values also serve as factors: wholeHero multiplies them by shardsPerRarity, so a Legendary
 * hero takes 4 x 10 = 40 shards.
 */
var Rarity = { Common: 1, Rare: 2, Epic: 3, Legendary: 4 };
/**
 * Counts from 0, hence the kind + 1 in the daily shop's ids: skin 12 becomes 1000 x (3 + 1) + 12 =
 * 4012.
 */
var Kind = { Avatar: 0, Frame: 1, Background: 2, Skin: 3, Taunt: 4, Emoji: 5 };
var WheelKind = { Taunt: 1, Emoji: 2 };
var Track = { Style: 0, Story: 1, Pass: 2 };
var QuestType = { Daily: 1, Story: 2 };
var Section = { Daily: 2, Upgrades: 3, Currencies: 4, Free: 5, Promo: 6 };
var Layout = { Small: 0, Vertical: 1, Square: 2, Image: 3, Default: 4 };
var Trigger = { Login: 1, Reward: 2, TutorialPass: 3, HeroLevelUp: 4, BattleEnd: 5, ChapterCompleted: 6, EnterLobby: 7 };
/**
 * TokenBar has no row in Ads, so getAdPlacementInfo reports no uses for it.
 */
var AdPlace = { DailyShop: 1, Gift: 2, NewQuests: 3, SkipQuest: 4, TokenBar: 5, AfterMatch: 6, UpgradesShop: 7, Gacha: 8 };
var AdType = { Loot: 1, SkipWait: 2, DoubleReward: 3, Roll: 4 };
var InAppType = { Consumable: 1, Subscription: 2 };
var Module = { Lobby: 0, Heroes: 1, Pass: 2, Quests: 3, Shop: 4, Roadmap: 5, Settings: 6, Profile: 7, Gacha: 8, Story: 9 };
