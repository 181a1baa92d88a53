// The season pass. A cell of a track shows one thing, so each level gives one.
var Pass = {
  maxLevel: 30,
  pointsPerLevel: 100,
  rubiesPerLevel: 20,
  plusLevels: 10,

  free: { usual: Loot.gold(100), bonus: Loot.starKeys(1), bonusEvery: 5, itemEvery: 10 },
  paid: { usual: Loot.rubies(20), itemEvery: 5 },

  // The box behind the last level.
  endless: { points: 200, perDay: 3, prizes: [Loot.gold(150), Loot.rubies(15), Loot.keys(1)] },

  // Seasons take these in turn. Items are [kind, id].
  themes: [
    {
      id: 1, hero: Hero.Gulp, colors: Look.sky,
      free: [[Kind.Emoji, 5], [Kind.Skin, 21], [Kind.Avatar, 2]],
      paid: [[Kind.Avatar, 11], [Kind.Emoji, 8], [Kind.Skin, 212], [Kind.Taunt, 3], [Kind.Skin, 23], [Kind.Skin, 214]],
    },
    {
      id: 2, hero: Hero.Crumb, colors: Look.sun,
      free: [[Kind.Emoji, 6], [Kind.Skin, 301], [Kind.Avatar, 3]],
      paid: [[Kind.Avatar, 12], [Kind.Emoji, 9], [Kind.Skin, 302], [Kind.Taunt, 4], [Kind.Skin, 303], [Kind.Avatar, 10]],
    },
    {
      id: 3, hero: Hero.Tik, colors: Look.berry,
      free: [[Kind.Emoji, 7], [Kind.Skin, 201], [Kind.Avatar, 6]],
      paid: [[Kind.Emoji, 10], [Kind.Skin, 12], [Kind.Skin, 202], [Kind.Emoji, 12], [Kind.Skin, 203], [Kind.Skin, 14]],
    },
    {
      id: 4, hero: Hero.Aria, colors: Look.grape,
      free: [[Kind.Emoji, 11], [Kind.Skin, 211], [Kind.Avatar, 14]],
      paid: [[Kind.Skin, 22], [Kind.Emoji, 13], [Kind.Avatar, 7], [Kind.Taunt, 1], [Kind.Skin, 213], [Kind.Taunt, 5]],
    },
  ],
};
