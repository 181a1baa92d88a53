var Gacha = {
  // One roll. The details page shows this very table.
  odds: [
    { prize: "hero", percent: 3, color: Colors.sunLow },
    { prize: "item", percent: 17, color: Colors.grapeLow },
    { prize: "shards", percent: 30, color: Colors.skyLow, count: 5 },
    { prize: "gold", percent: 50, color: Colors.grassLow, count: 80 },
  ],
  many: { rolls: 10, keys: 9 },

  // Every `certainEvery`th roll gives one of `heroes`, whatever luck brought before.
  banners: {
    1: { theme: "welcome", key: Currency.Key, heroes: [Hero.Flo], certainEvery: 5, totalRolls: 5, weight: 30, colors: Look.berry },
    2: {
      theme: "classic", key: Currency.Key, heroes: [Hero.Nana, Hero.Grumm, Hero.Tik], certainEvery: 20, withAd: true,
      weight: 10, colors: Look.sky,
    },
  },

  // Id: firstId + week. It ends with the week, and stars the next of `stars`.
  weekly: {
    firstId: 1000, theme: "star", key: Currency.StarKey, stars: [Hero.Aria, Hero.Potts, Hero.Flo, Hero.Crumb], certainEvery: 20,
    weight: 20, colors: Look.grape,
  },
};
