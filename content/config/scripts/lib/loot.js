// Loot is what one grant gives. A price is a map from currency to amount.

var Loot = {
  currency: (type, amount) => ({ Currencies: { [type]: amount } }),
  gold: (amount) => Loot.currency(Currency.Gold, amount),
  rubies: (amount) => Loot.currency(Currency.Ruby, amount),
  keys: (amount) => Loot.currency(Currency.Key, amount),
  starKeys: (amount) => Loot.currency(Currency.StarKey, amount),
  cards: (hero, count) => ({ Cards: { [hero]: count } }),
  shards: (hero, count) => ({ Shards: { [hero]: count } }),
  item: (kind, id) => ({ Customizations: { [kind]: [id] } }),
  points: (track, amount) => ({ Points: { [track]: amount } }),

  // All of them as one new loot. Equal keys are added up: the game cannot pass on a loot that repeats one.
  sum(loots) {
    const total = {};
    for (const loot of loots) {
      for (const part of ["Currencies", "Cards", "Shards", "Points"]) {
        for (const [key, amount] of Object.entries(loot[part] ?? {})) {
          if (amount === 0) continue;
          total[part] ??= {};
          total[part][key] = (total[part][key] ?? 0) + amount;
        }
      }
      for (const [kind, ids] of Object.entries(loot.Customizations ?? {})) {
        total.Customizations ??= {};
        total.Customizations[kind] = (total.Customizations[kind] ?? []).concat(ids);
      }
      for (const [hero, level] of Object.entries(loot.HeroesToUpgrade ?? {})) {
        total.HeroesToUpgrade ??= {};
        total.HeroesToUpgrade[hero] = level;
      }
      if (loot.PrestigeTokenPoints) total.PrestigeTokenPoints = (total.PrestigeTokenPoints ?? 0) + loot.PrestigeTokenPoints;
      if (loot.AdObject) total.AdObject = loot.AdObject;
    }
    return total;
  },

  // A loot as the cells of tracks and the cards of quests take it. Fixed rewards hand back the seed that they got.
  reward: (loot, seed = 0) => ({ chests: [], loot, isHidden: false, newSeed: seed | 0 }),
};

var Price = {
  gold: (amount) => ({ [Currency.Gold]: amount }),
  rubies: (amount) => ({ [Currency.Ruby]: amount }),
  of: (type, amount) => ({ [type]: amount }),
};
