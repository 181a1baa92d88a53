// The long road that style points climb.
var Roadmap = {
  maxLevel: 50,
  // What one more level takes, up to and including `upTo`.
  steps: [
    { upTo: 10, points: 20 },
    { upTo: 20, points: 30 },
    { upTo: 50, points: 50 },
  ],

  // A rank begins at its level and gives a whole hero.
  ranks: [
    { level: 0 },
    { level: 3, hero: Hero.Gulp, colors: Look.grass },
    { level: 10, hero: Hero.Nana, colors: Look.sky },
    { level: 20, hero: Hero.Tik, colors: Look.sky },
    { level: 30, hero: Hero.Grumm, colors: Look.berry },
    { level: 40, hero: Hero.Aria, colors: Look.grape },
    { level: 50, hero: Hero.Potts, colors: Look.sun },
  ],

  // The other levels give these in turn; "item" is the next of `items`.
  rewards: [Loot.gold(100), "item", Loot.keys(1), Loot.cards(Hero.Pip, 5), Loot.rubies(20)],
  items: [
    Loot.item(Kind.Emoji, 4), Loot.item(Kind.Taunt, 2), Loot.item(Kind.Skin, 11),
    Loot.item(Kind.Frame, 2), Loot.item(Kind.Background, 2), Loot.item(Kind.Avatar, 13),
    Loot.item(Kind.Frame, 5), Loot.item(Kind.Background, 6), Loot.item(Kind.Frame, 8),
  ],
};
