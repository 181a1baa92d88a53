function seasonTheme(season) {
  return inTurn(Pass.themes, season - 1);
}

function freePassReward(season, level) {
  const { usual, bonus, bonusEvery, itemEvery } = Pass.free;
  if (level % itemEvery === 0) return Loot.item(...seasonTheme(season).free[level / itemEvery - 1]);
  return level % bonusEvery === 0 ? bonus : usual;
}

function paidPassReward(season, level) {
  const { usual, itemEvery } = Pass.paid;
  return level % itemEvery === 0 ? Loot.item(...seasonTheme(season).paid[level / itemEvery - 1]) : usual;
}

function passLevels(first, last) {
  return range(Math.max(1, first), Math.min(last, Pass.maxLevel));
}

function getFandraPassIdByTime(time) {
  return Time.seasonOf(time);
}

function getFandraPassStartDate(season) {
  return Time.startOfSeason(season);
}

function getFandraPassEndDate(season) {
  return Time.startOfSeason(season + 1);
}

function getFandraPassMaxLvl() {
  return Pass.maxLevel;
}

// The pass has no tutorial levels.
function getTutorialFandraPassMaxLvl() {
  return 0;
}

// By level, the points at which it is reached.
function getFandraPassLvlUpCost() {
  return mapOf(passLevels(1, Pass.maxLevel), (level) => level * Pass.pointsPerLevel);
}

function getFandraPassLevelsCost(levels) {
  return Price.rubies(Math.max(0, levels) * Pass.rubiesPerLevel);
}

function getPaidFandraPassOffer() {
  return Shop.passOffer;
}

function getFandraPassPlusOffer() {
  return Shop.plusOffer;
}

function getFandraPassPlusExtraLevels() {
  return Pass.plusLevels;
}

function getFandraPassRewardsForLvlRange({ id, startLevel, endLevel }) {
  const levels = passLevels(startLevel, endLevel);
  return {
    free: mapOf(levels, (level) => Loot.reward(freePassReward(id, level))),
    paid: mapOf(levels, (level) => Loot.reward(paidPassReward(id, level))),
  };
}

// At the end of a season, the server adds the endless boxes that are full.
function getFandraPassCombinedRewards({ id, seed, freeLevels, paidLevels, boxes = [] }) {
  const free = freeLevels.map((level) => freePassReward(id, level));
  const paid = paidLevels.map((level) => paidPassReward(id, level));
  return { loot: Loot.sum([...free, ...paid, ...boxes]), seed };
}

// What the levels from startLevel to endLevel would bring this player.
function getFandraPassRewardsForBuyingLevels({ id, startLevel, endLevel, playerProgress }) {
  const freeLevels = passLevels(startLevel, endLevel);
  const paidLevels = playerProgress.HasPremiumFP ? freeLevels : [];
  return { combinedLoot: getFandraPassCombinedRewards({ id, freeLevels, paidLevels }).loot, hiddenRewards: null };
}

// The items of the paid track, which the pass shows off.
function getFandraPassValuableRewards(season) {
  const levels = passLevels(1, Pass.maxLevel).filter((level) => level % Pass.paid.itemEvery === 0);
  return mapOf(levels, (level) => Loot.reward(paidPassReward(season, level)));
}

function getFandraPassInfiniteRewardSettings() {
  return { schedule: Time.daily(), rewardsPerDay: Pass.endless.perDay, pointsNeeded: Pass.endless.points };
}

// Null until the points for the next box are there.
function getFandraPassInfiniteReward({ playerProgress, rewardsClaimed, seed }) {
  const needed = Pass.maxLevel * Pass.pointsPerLevel + (rewardsClaimed + 1) * Pass.endless.points;
  if (playerProgress.Points[Track.Pass] < needed) return null;
  const random = new Random(seed);
  const loot = random.pick(Pass.endless.prizes);
  return { loot, newSeed: random.seed };
}

function storePrice(offer) {
  return Shop.inApps[Shop.promos[offer].inApp].dollars;
}

// By how many percent the paid track is worth more than the pass costs.
function passGain(season) {
  const rewards = Loot.sum(passLevels(1, Pass.maxLevel).map((level) => paidPassReward(season, level)));
  return roundClaim(100 * (dollarsFor(worthInRubies(rewards)) / storePrice(Shop.passOffer) - 1));
}

// What Plus saves against the pass and the same levels bought apart.
function plusDiscount() {
  const levels = dollarsFor(Pass.plusLevels * Pass.rubiesPerLevel);
  return discountLabel(storePrice(Shop.plusOffer), storePrice(Shop.passOffer) + levels);
}

function getFandraPassVisualInfo(season) {
  const theme = seasonTheme(season);
  return {
    seasonName: `season_${theme.id}`,
    bg: `season/${theme.id}`,
    bgGradient: Look.gradient(theme.colors),
    buyWindowBG: `season/${theme.id}`,
    panel: `season/${theme.id}`,
    panelAnimationSprite: "season/shine",
    hero: theme.hero,
    value: passGain(season),
    numberOfExtraLevels: Pass.plusLevels,
    discount: plusDiscount(),
    // A clock may be set to a time before the first season.
    seasonNumber: Math.max(1, season),
  };
}
