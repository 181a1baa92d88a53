function bannerOf(id) {
  const { weekly } = Gacha;
  const banner = id >= weekly.firstId ? { ...weekly, heroes: [inTurn(weekly.stars, id - weekly.firstId)] } : Gacha.banners[id];
  if (!banner) throw new Error(`There is no banner ${id}.`);
  return banner;
}

// Everything that one row of the odds can give, all equally likely. Rolls and the details page both come from here.
function prizesOf(row, banner) {
  switch (row.prize) {
    case "hero":
      return banner.heroes.map(wholeHero);
    case "item":
      return PrizeItems.map((item) => Loot.item(item.kind, item.id));
    case "shards":
      return allHeroes().map((hero) => Loot.shards(hero, row.count));
    default:
      return [Loot.gold(row.count)];
  }
}

// A button that a banner lacks is null, not missing.
function getGachaBannerSettings({ gachaBannerId }) {
  const banner = bannerOf(gachaBannerId);
  const { rolls, keys } = Gacha.many;
  const manyRolls = { rollQuantity: rolls, price: Price.of(banner.key, keys), discount: Math.round(100 - (100 * keys) / rolls) };
  return {
    totalNumberOfRolls: banner.totalRolls ?? 0,
    firstButton: { rollQuantity: 1, price: Price.of(banner.key, 1) },
    secondButton: banner.totalRolls ? null : manyRolls,
    thirdButton: banner.withAd ? { rollQuantity: 1, withAd: true } : null,
    weightForSlider: banner.weight,
    weightForModule: banner.weight,
    showNotify: true,
  };
}

function getGachaBannerProgressRolls({ id, totalRolls }) {
  const { certainEvery } = bannerOf(id);
  return { rollsForGuarantee: certainEvery, currentRollMilestone: totalRolls % certainEvery, lastMilestoneColor: Colors.sun };
}

// From the middle of the stage. One hero stands beside the machine, several stand in front of it.
function nameTagPlace(place, count) {
  const step = 184;
  return count === 1 ? { x: 150, y: -232 } : { x: (place - (count - 1) / 2) * step, y: -248 };
}

function getGachaBannerVisualSettings(id) {
  const banner = bannerOf(id);
  const rarityColors = { 1: Colors.mist, 2: Colors.sky, 3: Colors.grape, 4: Colors.sun };
  return {
    title: Look.label(`banner_${banner.theme}`),
    backgroundImage: "banner/background",
    rewardsImage: `banner/${banner.theme}`,
    gradientBgColor: banner.colors[1],
    description: Look.label(`banner_${banner.theme}_text`),
    rewards: banner.heroes.map((hero, place) => ({
      title: Look.label(`hero_${hero}`),
      description: { label1: Look.label(`rarity_${Heroes.rarity[hero]}`, rarityColors[Heroes.rarity[hero]]), label2: null },
      coordinates: nameTagPlace(place, banner.heroes.length),
      figure: `hero_full/${hero}`,
      backgroundColor: Colors.night,
      isHighChance: false,
    })),
    backArrowColor: Colors.paper,
    leftMenuColor: Colors.night,
  };
}

function getGachaBannerSliderVisualSettings(id) {
  const banner = bannerOf(id);
  return { bgGradient: Look.gradient(banner.colors), bgImage: null, transparentImage: null, frontImage: `hero/${banner.heroes[0]}`, discount: null };
}

function getGachaBannerDetailsVisualSettings(id) {
  const banner = bannerOf(id);
  const block = (header, lines, showDrop) => ({
    header: Look.label(header, Colors.sun),
    description: lines.map((line) => Look.label(line)),
    showDrop,
    decorationElements: {
      separators: { topSeparator: false, bottomSeparator: !showDrop, separatorColor: Colors.mist },
      headerDecoration: { glow: banner.colors[0], pointColor: Colors.sun },
    },
  });
  return {
    detailsBgImage: "banner/background",
    detailsBgImageColor: banner.colors[0],
    detailsGradientBgColor: banner.colors[1],
    blocks: [
      block("gacha_rules", [`banner_${banner.theme}_text`, "gacha_rules_duplicates"], false),
      block("gacha_prizes", [], true),
    ],
  };
}

function getGachaBannerDetailsDrop({ gachaBannerId, playerProgress }) {
  const banner = bannerOf(gachaBannerId);
  const isOwned = (row, loot) => {
    if (!playerProgress) return false;
    if (row.prize === "hero") return idsOf(loot.Shards)[0] in playerProgress.Heroes;
    return Object.entries(loot.Customizations ?? {}).some(([kind, [id]]) => ownsItem(playerProgress, kind, id));
  };
  return Gacha.odds.map((row) => {
    const prizes = prizesOf(row, banner);
    return {
      header: { alias: Look.label(`gacha_prize_${row.prize}`), chance: `${row.percent}%`, backgroundColor: row.color },
      items: prizes.map((loot) => ({ reward: Loot.reward(loot), isHighChance: false, isClaimed: isOwned(row, loot) })),
    };
  });
}

// The lobby's cards for the banners that are open.
function getActivityBannerInfo({ currentGachas }) {
  const gachaActivity = 1;
  return currentGachas.map((id) => ({
    id,
    alias: `banner_${bannerOf(id).theme}`,
    activityType: gachaActivity,
    visualSettings: getGachaBannerSliderVisualSettings(id),
  }));
}
