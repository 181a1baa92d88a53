var Account = {
  start: {
    hero: Hero.Pip,
    // Enough for the level-up that the tutorial asks for.
    loot: Loot.sum([Loot.cards(Hero.Pip, 10), Loot.gold(300), Loot.rubies(50), Loot.keys(3)]),
    wheel: [[WheelKind.Taunt, 0], [WheelKind.Emoji, 1], [WheelKind.Emoji, 2], [WheelKind.Emoji, 3]],
    countryCode: "US",
    logLevel: 1,
  },

  // Testers' players: past the tutorial, with this much more.
  presets: {
    1: Loot.sum([Loot.gold(1000), Loot.rubies(200)]),
    2: Loot.sum([
      Loot.gold(50000), Loot.rubies(5000), Loot.keys(50), Loot.starKeys(50), Loot.currency(Currency.Token, 20),
      Loot.points(Track.Style, 700), Loot.points(Track.Pass, 1200),
    ]),
  },
  // What an order holds that a tester asks for.
  testOrder: Loot.gold(100),
  // The variables in which the game remembers its menu tutorials.
  menuTutorials: ["t1", "t2", "t3", "t4"],

  daysUntilErased: 7,
  // No name may hold one of these, however it is spaced or capitalised. Yoshito, Ashitaka and Ignazio are honest names.
  forbiddenWords: [/admin/, /moderator/, /fuck/, /shit(?!a|o|e)/, /bitch/, /(?<!g)nazi/],
};

var UserConstants = { minDisplayNameLength: 3, maxDisplayNameLength: 16 };

// A name keeps to one row of `ranges` (pairs of first and last character). What `exclude` lists fits with all of them.
var SymbolsRanges = {
  ranges: [
    [0x41, 0x5a, 0x61, 0x7a, 0xc0, 0xd6, 0xd8, 0xf6, 0xf8, 0x17f], // Latin
    [0x400, 0x45f], // Cyrillic
    [0x900, 0x963], // Devanagari
    [0xe01, 0xe3a, 0xe40, 0xe4e], // Thai
    [0x3005, 0x3005, 0x3041, 0x3096, 0x30a1, 0x30fc, 0x4e00, 0x9fff], // Japanese
  ],
  exclude: Array.from("0123456789 _-.'"),
};

// The events that the game may report, and which of them each log level wants.
var AnalyticsEventType = {
  TUTORIAL_STEP: 1,
  REWARDED_VIDEO_AD: 2,
  CLIENT_BUY_EVENT: 3,
  SHOW_OFFER: 4,
  ERROR: 5,
  WARNING: 6,
  ADS_INIT: 7,
  AD_STATUS: 8,
  BATTLE_RESTART: 9,
  YARVIK_PURCHASE: 10,
  YARVIK_AD_REVENUE: 11,
};
var LogLevelMap = { values: { 1: { ID: 1, Events: Object.values(AnalyticsEventType) } } };
