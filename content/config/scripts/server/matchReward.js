// 0 for a queue that does not exist.
function teamSizeOf(queue) {
  return Object.hasOwn(Matches.queues, queue) ? Matches.queues[queue].teamSize : 0;
}

// The level of the next match of a queue; null for a queue that does not exist. `games` is how many each player has played.
function pickLevel({ queue, games, time, seed }) {
  if (teamSizeOf(queue) === 0) return null;
  const { levels, byDay, teamSize } = Matches.queues[queue];
  const isNewcomer = teamSize === 1 && !byDay && games.length === 1 && games[0] < Matches.firstLevels.length;
  if (isNewcomer) return Matches.firstLevels[games[0]];
  return byDay ? inTurn(levels, Time.dayOf(time)) : new Random(seed).pick(levels);
}

// After so many minutes in a level it counts as played, even if the game is killed. Null for levels of which a round must be finished.
function minutesUntilPlayed(level) {
  return level === Matches.training ? Matches.trainingMinutes : null;
}

// `outcome` is "out", "final" or "won". `counters` are what quests count of this match besides the players' deeds.
// Who left the match and came back has been paid for an earlier outcome, `paid`, and gets only what is missing.
function matchReward({ outcome, paid, queue, level, hero, playerProgress }) {
  const isTraining = level === Matches.training;
  const rewardOf = (result) => Matches.rewards[isTraining ? "won" : result];
  const reward = { ...rewardOf(outcome) };
  if (paid) for (const part of Object.keys(reward)) reward[part] -= rewardOf(paid)[part];
  const isPrestigeOpen = isPrestigeLevelUnlocked({ level: 0, playerProgress }).unlocked;
  return {
    loot: Loot.sum([
      Loot.gold(reward.gold),
      Loot.points(Track.Style, reward.style),
      Loot.points(Track.Pass, reward.pass),
      Loot.cards(hero, reward.cards),
      { PrestigeTokenPoints: isPrestigeOpen ? reward.tokenPoints : 0, AdObject: paid ? 0 : AdPlace.AfterMatch },
    ]),
    rating: isTraining ? 0 : reward.rating,
    counters: {
      matches: paid ? 0 : 1,
      // Whoever trains has beaten nobody.
      finals: outcome === "out" || isTraining ? 0 : 1,
      wins: outcome === "won" && !isTraining ? 1 : 0,
      arcade: Matches.queues[queue]?.byDay && !paid ? 1 : 0,
    },
    // The client counts the tutorial's matches that it has seen the end of. Whoever leaves the training never sees it.
    variables: isTraining && outcome === "out" ? { TTRF: "1" } : {},
  };
}
