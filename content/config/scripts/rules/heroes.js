function allHeroes() {
  return idsOf(Heroes.rarity);
}

function getHeroesMinInfo() {
  return mapOf(allHeroes(), (hero) => ({
    alias: `hero_${hero}`,
    rarity: Heroes.rarity[hero],
    startLevel: Heroes.startLevel,
    maxLvl: Heroes.maxLevel,
    icon: `hero/${hero}`,
  }));
}

function getHeroShardsToUnlock(hero) {
  return wholeHero(hero).Shards[hero];
}

// Each level brings the next outfit.
function getHeroSkinVariant({ Level }) {
  return { Id: Level - Heroes.startLevel };
}

function getHeroColors() {
  return { skinColors: Heroes.colors, hairColors: Heroes.colors };
}

// Null at the highest level.
function getHeroLevelUpSettings({ Level }) {
  const step = Heroes.levelUps[Level];
  return step ? { price: Price.gold(step.gold), cards: step.cards } : null;
}

// Never cards: the server's answer overwrites the hero, cards and all.
function getHeroLevelUpReward({ Level }) {
  const step = Heroes.levelUps[Level];
  return step ? Loot.points(Track.Style, step.style) : {};
}

// How many of the player's heroes are at the highest level.
function countMasters(progress) {
  return Object.values(progress.Heroes).filter((hero) => hero.Level >= Heroes.maxLevel).length;
}

function getPrestigeMaxLvl() {
  return Heroes.prestige.length;
}

// The step that leads on from a prestige level. Screens also ask at the top, and get the last step.
function prestigeStep(level) {
  return Heroes.prestige[Math.max(0, Math.min(level, Heroes.prestige.length - 1))];
}

function isPrestigeLevelUnlocked({ level, playerProgress }) {
  const already = countMasters(playerProgress);
  const needed = prestigeStep(level).masters;
  return { unlocked: already >= needed, numberOfHeroesAlready: already, numberOfHeroesNeeded: needed };
}

function getPrestigeLockTooltip({ numberOfHeroesAlready, numberOfHeroesNeeded }) {
  return Look.text("prestige_lock", numberOfHeroesAlready, numberOfHeroesNeeded, Heroes.maxLevel);
}

function getPrestigeLvlUpCost(level) {
  return Price.of(Currency.Token, prestigeStep(level).tokens);
}

function getPrestigeLevelUpReward({ level }) {
  return { loot: Loot.points(Track.Style, prestigeStep(level).style) };
}

function getPrestigeTokenCost() {
  return Heroes.tokenBar.pointsPerToken;
}

function getDailyTokenLimit() {
  return Heroes.tokenBar.tokensPerDay;
}

function grabTokenForPoints() {
  return Loot.currency(Currency.Token, 1);
}
