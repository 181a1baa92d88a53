// `bar` names the screens whose top bar shows a currency. `exchange` is what a missing amount costs: `price` for every `per`.
var Currencies = {
  [Currency.Gold]: {
    icon: "currencies/gold",
    colors: Look.sun,
    bar: [Module.Lobby, Module.Heroes, Module.Pass, Module.Quests, Module.Shop, Module.Roadmap, Module.Story],
    exchange: { per: 10, price: 1, currency: Currency.Ruby },
  },
  [Currency.Ruby]: {
    icon: "currencies/ruby",
    colors: Look.berry,
    bar: [Module.Lobby, Module.Heroes, Module.Pass, Module.Quests, Module.Shop, Module.Roadmap, Module.Story, Module.Gacha],
  },
  [Currency.Token]: {
    icon: "currencies/token",
    colors: Look.grape,
    bar: [Module.Heroes],
    exchange: { per: 1, price: 10, currency: Currency.TokenShard },
  },
  [Currency.TokenShard]: { icon: "currencies/token_shard", colors: Look.grape, bar: [Module.Shop] },
  [Currency.Ticket]: { icon: "currencies/event1", colors: Look.grass, bar: [Module.Shop] },
  [Currency.Event2]: { icon: "currencies/event2", colors: Look.dusk, bar: [], inactive: true },
  [Currency.Key]: {
    icon: "currencies/gacha1",
    colors: Look.sky,
    bar: [Module.Gacha],
    exchange: { per: 1, price: 20, currency: Currency.Ruby },
  },
  [Currency.StarKey]: {
    icon: "currencies/gacha2",
    colors: Look.sun,
    bar: [Module.Gacha],
    exchange: { per: 1, price: 30, currency: Currency.Ruby },
  },
};

// Pictures of what is no currency, by the names under which the menus ask for them.
var RewardIcons = {
  Currency: "currencies/gold",
  HeroShard: "reward/shard",
  HeroCard: "reward/card",
  StylePoints: "currencies/style",
  TokenPoints: "currencies/token",
  FandraPassPoints: "currencies/crown",
  FandraPassPointsBigIcon: "currencies/crown",
  Advertisement: "icons/play",
};
