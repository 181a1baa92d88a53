var Matches = {
  // By how far the player came. Whoever leaves is "out" after a round that they have played, and gets nothing before.
  rewards: {
    out: { gold: 40, style: 20, pass: 30, cards: 3, tokenPoints: 30, rating: -5 },
    final: { gold: 60, style: 30, pass: 40, cards: 4, tokenPoints: 40, rating: 5 },
    won: { gold: 100, style: 50, pass: 60, cards: 6, tokenPoints: 60, rating: 20 },
  },

  // The very first match; it always pays as a win.
  training: "Training",
  trainingMinutes: 3,
  // What a newcomer plays, match by match, before chance chooses.
  firstLevels: ["Training", "First Tumble"],
  tutorialGames: 2,

  // Levels are named as in content/levels/table.json. A queue plays one of them by chance, or one a day.
  queues: {
    "blitz": { teamSize: 1, players: 12, levels: ["Grand Tumble", "Coin Cup", "Toy Scuffle", "Coin Craze"] },
    "arcade": {
      teamSize: 1, players: 12, levels: ["Grand Tumble", "Coin Cup", "Toy Scuffle"], byDay: true,
      dailyReward: Loot.currency(Currency.Ticket, 5),
    },
    "blitz-coop-2p": { teamSize: 2, players: 12, levels: ["Tandem Tumble"] },
  },

  // The files of content/levels, by what is played on them.
  maps: {
    "training": "race", "first-steps": "race", "candy-volcano": "race", "last-train": "race",
    "coin-garden": "coins", "bath-harbour": "coins", "washing-day": "coins",
    "cushion-court": "fight", "toybox": "fight", "tilt": "fight",
  },
  modeColors: { race: Colors.sky, coins: Colors.sun, fight: Colors.berry },
};
