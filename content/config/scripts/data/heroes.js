// The ids are those of content/heroes.
var Hero = { Pip: 1, Gulp: 2, Dill: 3, Nana: 4, Grumm: 5, Tik: 6, Aria: 7, Potts: 8, Flo: 9, Crumb: 10 };

var Heroes = {
  rarity: {
    [Hero.Pip]: Rarity.Common, [Hero.Gulp]: Rarity.Common, [Hero.Dill]: Rarity.Common,
    [Hero.Nana]: Rarity.Rare, [Hero.Grumm]: Rarity.Rare, [Hero.Tik]: Rarity.Rare,
    [Hero.Aria]: Rarity.Epic, [Hero.Flo]: Rarity.Epic,
    [Hero.Potts]: Rarity.Legendary, [Hero.Crumb]: Rarity.Legendary,
  },
  shardsPerRarity: 10,

  startLevel: 1,
  maxLevel: 3,
  // By the level that is left behind.
  levelUps: {
    1: { cards: 10, gold: 100, style: 20 },
    2: { cards: 30, gold: 400, style: 50 },
  },
  goldForSpareCard: 5,

  // Places in content/palette.json; 0 is the hero's own colour.
  colors: range(0, 22),

  // By the prestige level that is left behind. `masters` is how many heroes must be at the highest level.
  prestige: [
    { tokens: 2, style: 50, masters: 1 },
    { tokens: 5, style: 50, masters: 3 },
  ],
  tokenBar: { pointsPerToken: 100, tokensPerDay: 5 },
};

// The loot that unlocks a hero at once.
function wholeHero(hero) {
  return Loot.shards(hero, Heroes.rarity[hero] * Heroes.shardsPerRarity);
}
