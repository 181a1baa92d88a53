function getNumberOfTutorialGames() {
  return Matches.tutorialGames;
}

// The game counts only these towards the tutorial: with fewer it would never end.
function getMaxGamesWithBots() {
  return Matches.tutorialGames;
}

// The mode button is only ever opened by the end of the tutorial, so it has to start locked.
function isModeChoiceLockedInTutorial() {
  return true;
}

// Serves the matchmaking, which reads `maxPlayer`, and the arcade card, which reads `maxPlayers`.
function getQueueInfo({ queueName, serverTime, tutorialStep }) {
  const queue = Matches.queues[queueName];
  if (!queue) return null;
  const today = queue.byDay ? inTurn(queue.levels, Time.dayOf(serverTime ?? Time.origin)) : queue.levels[0];
  const level = tutorialStep === 0 ? Matches.training : today;
  const alias = `level_${level.toLowerCase().replaceAll(" ", "_")}`;
  return {
    level,
    title: alias,
    baseTitle: `queue_${queueName}`,
    description: `${alias}_text`,
    baseDescription: `queue_${queueName}_text`,
    maxPlayer: queue.players,
    maxPlayers: queue.players,
    loseStreakNeededForBots: 0,
  };
}

// What the day's first match in a queue pays on top.
function getQueueOneTimeReward(queueName) {
  return Matches.queues[queueName]?.dailyReward ?? {};
}

function getQueueRewardSchedule() {
  return Time.daily();
}

// A map that the table lacks still gets a card, with a question mark on it.
function getMapInfo(id) {
  const map = id in Matches.maps ? id : "unknown";
  const mode = Matches.maps[map];
  return {
    previewImage: `map/${map}`,
    alias: `map_${map}_title`,
    typeIcon: mode ? `mode/${mode}` : null,
    maxPlayers: Matches.queues.blitz.players,
    maxPlayersColor: Matches.modeColors[mode] ?? Colors.mist,
  };
}
