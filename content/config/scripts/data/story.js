// The story: a cardboard box becomes a clubhouse. The tasks of chapter c are the quests 1000 + 10c + 1 to 4.
// A task either counts something that happens while its chapter is open (`counter`) or reads a `total` of the player.
var Story = {
  firstQuest: 1000,
  questReward: Loot.sum([Loot.gold(50), Loot.points(Track.Story, 1)]),

  chapters: [
    {
      tasks: [
        { total: "matches", goal: 2, module: Module.Lobby },
        { total: "levelUps", goal: 1, module: Module.Heroes },
        { total: "roadmapLevel", goal: 3, module: Module.Roadmap },
        { counter: "looks", goal: 1, module: Module.Heroes },
      ],
      rewards: [wholeHero(Hero.Dill)],
    },
    {
      tasks: [
        { counter: "rolls", goal: 1, module: Module.Gacha },
        { counter: "purchases", goal: 1, module: Module.Shop },
        { counter: "ads", goal: 1, module: Module.Shop },
        { counter: "arcade", goal: 1, module: Module.Lobby },
      ],
      rewards: [Loot.starKeys(3), Loot.item(Kind.Background, 3)],
    },
    {
      tasks: [
        { counter: "wins", goal: 1, module: Module.Lobby },
        { total: "heroes", goal: 4, module: Module.Gacha },
        { total: "passLevel", goal: 5, module: Module.Pass },
        { total: "masters", goal: 1, module: Module.Heroes },
      ],
      rewards: [Loot.currency(Currency.Token, 2), Loot.item(Kind.Frame, 3), Loot.item(Kind.Background, 4)],
    },
    {
      tasks: [
        { counter: "matches", goal: 5, module: Module.Lobby },
        { counter: "hits", goal: 40, module: Module.Lobby },
        { counter: "pickups", goal: 5, module: Module.Lobby },
        { counter: "finals", goal: 3, module: Module.Lobby },
      ],
      rewards: [Loot.item(Kind.Frame, 6), Loot.item(Kind.Background, 7)],
    },
    {
      tasks: [
        { counter: "matches", goal: 10, module: Module.Lobby },
        { counter: "knockouts", goal: 15, module: Module.Lobby },
        { counter: "rounds", goal: 8, module: Module.Lobby },
        { counter: "wins", goal: 2, module: Module.Lobby },
      ],
      rewards: [Loot.rubies(200), Loot.item(Kind.Frame, 7), Loot.item(Kind.Background, 5)],
    },
    {
      tasks: [
        { counter: "matches", goal: 20, module: Module.Lobby },
        { counter: "kills", goal: 25, module: Module.Lobby },
        { counter: "finals", goal: 10, module: Module.Lobby },
        { counter: "wins", goal: 5, module: Module.Lobby },
      ],
      rewards: [wholeHero(Hero.Crumb), Loot.item(Kind.Background, 8)],
    },
    // The finished clubhouse.
    { tasks: [], rewards: [] },
  ],
};
