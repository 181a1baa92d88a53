// By level: the style points at which it is reached, and what it gives. Level 0 is in neither.
var RoadmapCosts = {};
var RoadmapRewards = {};
(function layOutRoadmap() {
  let points = 0;
  let ordinaryLevels = 0;
  let itemsGiven = 0;
  for (const level of range(1, Roadmap.maxLevel)) {
    points += Roadmap.steps.find((step) => level <= step.upTo).points;
    RoadmapCosts[level] = points;

    const rank = Roadmap.ranks.find((rank) => rank.level === level);
    const reward = rank ? wholeHero(rank.hero) : inTurn(Roadmap.rewards, ordinaryLevels++);
    RoadmapRewards[level] = reward === "item" ? inTurn(Roadmap.items, itemsGiven++) : reward;
  }
})();

function getOrtellPathMaxLvl() {
  return Roadmap.maxLevel;
}

function getOrtellPathLvlUpCost() {
  return RoadmapCosts;
}

function getOrtellPathLevel(stylePoints) {
  let level = 0;
  while (stylePoints >= RoadmapCosts[level + 1]) level++;
  return level;
}

// The whole road can be seen from its start.
function getMaxVisibleLvl() {
  return Roadmap.maxLevel;
}

function getOrtellPathVisualRewardsForLvlRange({ startLevel, endLevel }) {
  const levels = range(Math.max(1, startLevel), Math.min(endLevel, Roadmap.maxLevel));
  return mapOf(levels, (level) => Loot.reward(RoadmapRewards[level]));
}

// Rewards are fixed, so what is shown is what is given.
function getOrtellPathRewardsForLvlRange(levels) {
  return getOrtellPathVisualRewardsForLvlRange(levels);
}

function getOrtellPathCombinedRewards({ levels, seed }) {
  return { loot: Loot.sum(levels.map((level) => RoadmapRewards[level])), seed };
}

function getOrtellPathRankInfo(stylePoints) {
  const level = getOrtellPathLevel(stylePoints);
  const rank = Roadmap.ranks.findLastIndex((rank) => rank.level <= level);
  return { icon: `rank/${rank}`, alias: `rank_${rank}` };
}

function getOrtellPathMilestonesVisual() {
  const milestones = {};
  for (const [rank, { level, hero, colors }] of Roadmap.ranks.entries()) {
    if (!hero) continue;
    milestones[level] = {
      mainRewardImg: `hero_full/${hero}`,
      nextRankBgImage: `rank/ground-${rank}`,
      nextRankLightningGradient: Look.gradient(colors),
    };
  }
  return milestones;
}
