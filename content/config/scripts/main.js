// The rules of the menus. The game and the meta server run the same files, in this order; while a file loads, it may use only those before it.
//
//   lib/     helpers that know nothing of the economy
//   data/    tables: every name, price and reward
//   rules/   what the game asks; they hold no numbers of their own
//   server/  what the server alone decides
//
// All functions are pure: no clock, no Math.random, no change to a table. Globals are declared with `var` or `function`.
var main = [
  "lib/enums.js", "lib/time.js", "lib/random.js", "lib/loot.js", "lib/look.js",

  "data/currencies.js", "data/heroes.js", "data/items.js", "data/matches.js", "data/roadmap.js", "data/story.js",
  "data/quests.js", "data/pass.js", "data/shop.js", "data/gacha.js", "data/ads.js", "data/codes.js", "data/lobby.js",
  "data/account.js",

  "rules/currencies.js", "rules/heroes.js", "rules/items.js", "rules/loot.js", "rules/matches.js", "rules/roadmap.js",
  "rules/story.js", "rules/quests.js", "rules/pass.js", "rules/shop.js", "rules/gacha.js", "rules/ads.js",
  "rules/lobby.js", "rules/account.js",

  "server/newPlayer.js", "server/calendar.js", "server/matchReward.js", "server/pickOffers.js", "server/purchases.js",
  "server/rollGacha.js", "server/dealQuests.js", "server/questProgress.js",
];

// Called once the host has given the scripts clientLog and clientFlush. No rule writes to the log, so nothing is set up.
function initCallBackAPI(host) {
  return host;
}
