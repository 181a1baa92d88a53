// The places that offer an ad. `ads` is the uses a day; after them `paid` more can be had for `price`.
var Ads = {
  [AdPlace.DailyShop]: { type: AdType.SkipWait, ads: 2, paid: 3, price: Price.rubies(10) },
  [AdPlace.Gift]: {
    type: AdType.Loot,
    ads: 3,
    prizes: [Loot.gold(50), Loot.gold(75), Loot.gold(100), Loot.gold(125), Loot.gold(150)],
    bonus: { every: 3, loot: Loot.keys(1) },
  },
  [AdPlace.NewQuests]: { type: AdType.SkipWait, ads: 1 },
  [AdPlace.SkipQuest]: { type: AdType.SkipWait, ads: 2 },
  [AdPlace.AfterMatch]: { type: AdType.Loot, ads: 5, prizes: [Loot.gold(60)] },
  [AdPlace.UpgradesShop]: { type: AdType.SkipWait, ads: 2, paid: 3, price: Price.rubies(10) },
  [AdPlace.Gacha]: { type: AdType.Roll, ads: 2 },
};
