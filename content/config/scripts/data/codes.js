// Promo codes, in capitals. Each player may use each of them once.
var Codes = {
  WELCOME: { loot: Loot.sum([Loot.gold(500), Loot.keys(3)]) },
  TOAST: { loot: Loot.shards(Hero.Crumb, 10) },
  STALE: { loot: Loot.gold(1), expired: true },
};
