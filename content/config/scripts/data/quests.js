// Daily quests. Each is done in one to three matches; the counters are those that the server reports: docs/progress.md lists them.
var Quests = {
  daily: {
    101: { counter: "matches", goal: 2 },
    102: { counter: "hits", goal: 10 },
    103: { counter: "taunts", goal: 3 },
    104: { counter: "rounds", goal: 2 },
    105: { counter: "pickups", goal: 2 },
    106: { counter: "knockouts", goal: 3 },
    107: { counter: "emoji", goal: 3 },
    108: { counter: "finals", goal: 1 },
    109: { counter: "kills", goal: 2 },
    110: { counter: "arcade", goal: 1 },
    111: { counter: "hits", goal: 20 },
    112: { counter: "matches", goal: 3 },
  },
  // The last of a deal belongs to the paid pass.
  perDeal: 4,
  reward: Loot.sum([Loot.gold(50), Loot.points(Track.Pass, 100)]),
  premiumReward: Loot.sum([Loot.rubies(10), Loot.points(Track.Pass, 100)]),

  // By what a quest counts.
  pictures: {
    matches: "mode/race", rounds: "quest/rounds", finals: "quest/finals", wins: "icons/trophy", arcade: "lobby/arcade",
    hits: "toys/Fish", knockouts: "toys/Mallet", kills: "mode/fight", pickups: "toys/CorkGun",
    taunts: "taunt/1", emoji: "emoji/1", looks: "modules/customization",
    rolls: "modules/gacha", purchases: "modules/shop", ads: "reward/video",
    levelUps: "quest/level-up", masters: "quest/master", heroes: "lobby/team",
    roadmapLevel: "currencies/style", passLevel: "currencies/crown",
  },
  colors: { [QuestType.Daily]: Look.sky, [QuestType.Story]: Look.grass },
};
