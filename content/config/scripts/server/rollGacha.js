// `count` rolls on a banner that has seen `rolled` before, as one loot.
function rollGacha({ bannerId, rolled, count, seed }) {
  const banner = bannerOf(bannerId);
  const random = new Random(seed);
  const heroRow = Gacha.odds.find((row) => row.prize === "hero");
  const prizes = range(rolled + 1, rolled + count).map((roll) => {
    const row = roll % banner.certainEvery === 0 ? heroRow : random.pickByPercent(Gacha.odds);
    return random.pick(prizesOf(row, banner));
  });
  return { loot: Loot.sum(prizes), seed: random.seed };
}
