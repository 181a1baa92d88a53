// `bar` names the screens whose top bar shows a currency. `exchange` is what a missing amount costs: `price` for every `per`.
var Currencies = {
  [Currency.Gold]: {
    colors: Look.sun,
    bar: [Module.Lobby, Module.Heroes, Module.Pass, Module.Quests, Module.Shop, Module.Roadmap, Module.Story],
    exchange: { per: 10, price: 1, currency: Currency.Ruby },
  },
  [Currency.Ruby]: {
    colors: Look.berry,
    bar: [Module.Lobby, Module.Heroes, Module.Pass, Module.Quests, Module.Shop, Module.Roadmap, Module.Story, Module.Gacha],
  },
  [Currency.Token]: {
    colors: Look.grape,
    bar: [Module.Heroes],
    exchange: { per: 1, price: 10, currency: Currency.TokenShard },
  },
  [Currency.TokenShard]: { colors: Look.grape, bar: [Module.Shop] },
  [Currency.Ticket]: { colors: Look.grass, bar: [Module.Shop] },
  [Currency.Event2]: { colors: Look.dusk, bar: [], inactive: true },
  [Currency.Key]: {
    colors: Look.sky,
    bar: [Module.Gacha],
    exchange: { per: 1, price: 20, currency: Currency.Ruby },
  },
  [Currency.StarKey]: {
    colors: Look.sun,
    bar: [Module.Gacha],
    exchange: { per: 1, price: 30, currency: Currency.Ruby },
  },
};

// Pictures of what is no currency, by the names under which the menus ask for them.
var RewardIcons = {
  Currency: "currency/1",
  HeroShard: "reward/shard",
  HeroCard: "reward/card",
  StylePoints: "reward/style",
  TokenPoints: "reward/token-points",
  FandraPassPoints: "reward/pass-points",
  FandraPassPointsBigIcon: "reward/pass-points",
  Advertisement: "reward/ad",
};
