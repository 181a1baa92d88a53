// The ad networks that may be asked: the game knows one.
function AdsAvailable() {
  return [0];
}

function getAvailableAdPlacements() {
  return idsOf(Ads);
}

// None: the game clears the counters of the places named here at every refresh, which would lift their limits.
function getRefreshableAdsInShop() {
  return [];
}

// A missing limit would mean "endless", so a place without such uses says 0.
function getAdPlacementInfo(request) {
  const place = Ads[request.AdPlace] ?? { type: AdType.SkipWait, ads: 0 };
  return {
    type: place.type,
    extraRewardInfo: place.bonus ? { Reward: Loot.reward(place.bonus.loot), AdsNeeded: place.bonus.every } : null,
    withAdLimit: place.ads,
    withCurrencyLimit: place.paid ?? 0,
    refreshSchedule: Time.daily(),
    currencyCost: place.price ?? {},
  };
}

// The server replays this knowing neither the time nor the match, so only place, seed and counter may count.
function generateAdLoot(request) {
  const place = Ads[request.AdPlace];
  if (!place?.prizes) return { Loot: null, NewSeed: request.Seed };
  const random = new Random(request.Seed);
  const prizes = [random.pick(place.prizes)];
  if (request.ClaimCounter === place.bonus?.every) prizes.push(place.bonus.loot);
  return { Loot: Loot.sum(prizes), NewSeed: random.seed };
}
