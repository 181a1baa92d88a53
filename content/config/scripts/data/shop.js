var Shop = {
  tabs: [Section.Daily, Section.Promo, Section.Upgrades, Section.Currencies, Section.Free],

  daily: {
    giftId: 1,
    // Id: firstId + hero.
    shards: { firstId: 100, slots: 2, count: 5, goldPerRarity: 100 },
    // Id: idStep x (kind + 1) + item. Prices by rarity.
    items: {
      idStep: 1000,
      slots: 3,
      prices: { 1: Price.gold(200), 2: Price.gold(500), 3: Price.rubies(60), 4: Price.rubies(120) },
    },
  },

  // Id: firstId + 10 x hero + the new level. Prices by the new level.
  upgrades: { firstId: 7000, slots: 3, prices: { 2: Price.rubies(30), 3: Price.rubies(90) } },

  currencies: {
    8001: { loot: Loot.gold(500), price: Price.rubies(50), colors: Look.sun, small: true },
    8002: { loot: Loot.currency(Currency.Token, 1), price: Price.of(Currency.TokenShard, 10), colors: Look.grape, small: true },
    8003: { inApp: 1, colors: Look.sky, small: true },
    8004: { inApp: 2, colors: Look.grass, small: true },
    8005: { inApp: 3, colors: Look.grape, small: true },
  },

  // Bought in the test store: the prices are only for show.
  inApps: {
    1: { product: "rubies_100", dollars: 0.99, loot: Loot.rubies(100) },
    2: { product: "rubies_550", dollars: 4.99, loot: Loot.rubies(550) },
    3: { product: "rubies_1200", dollars: 9.99, loot: Loot.rubies(1200) },
    4: { product: "pass", dollars: 4.99, pass: true, spareLoot: Loot.rubies(550) },
    5: { product: "pass_plus", dollars: 5.49, pass: true, plus: true },
    6: { product: "ruby_club", dollars: 2.99, days: 30, dailyLoot: Loot.rubies(20) },
  },

  passOffer: 9001,
  plusOffer: 9002,
  promos: {
    // The pass is bought through these two, so every player always holds them.
    9001: { inApp: 4, hidden: true, colors: Look.grape },
    9002: { inApp: 5, hidden: true, colors: Look.grape },
    9003: {
      afterMatches: 3,
      price: Price.rubies(40),
      loot: Loot.sum([Loot.gold(600), Loot.keys(3), Loot.item(Kind.Taunt, 3), Loot.item(Kind.Frame, 4)]),
      sale: true, popup: true, order: 30, colors: Look.sun,
    },
    9004: { inApp: 6, order: 10, colors: Look.grape },
  },
  // An epic item each week. Id: firstId + week.
  weekly: { firstId: 10000, rarity: Rarity.Epic, price: Price.of(Currency.Ticket, 15), order: 20, colors: Look.grass },

  // Taken once. The first is the reward for rating the game, and is not shown in the shop.
  freeOffers: {
    1: { loot: Loot.rubies(20), page: "rate", show: false },
    2: { loot: Loot.rubies(30), page: "club", show: true },
  },
};
