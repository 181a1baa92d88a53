var Lobby = {
  // Shown while a match is searched for: tip_1 to tip_12, joke_1 to joke_10. Seconds.
  tips: { count: 12, seconds: 6 },
  jokes: { count: 10, seconds: 3 },

  // Raise it, and everybody who has played sees the patch notes once.
  patchNotes: 1,

  seasonPopups: { afterMatches: 5, midRoadmapLevel: 15, daysBeforeEnd: 2 },

  // The two popups that ask for something. `show: true` turns each on.
  rateUs: { show: false, afterMatches: 5, onlyAfterWin: true, withTeaser: true, starsForStore: 4 },
  community: { show: false, afterMatches: 8 },

  // Empty for the pages of whichever server the game is connected to.
  site: "",
  socials: ["club", "news"],
};
