// What story tasks can read from the player.
var Totals = {
  matches: ({ playerProgress }) => playerProgress.NumberOfGames,
  heroes: ({ playerProgress }) => idsOf(playerProgress.Heroes).length,
  levelUps: ({ playerProgress }) => Object.values(playerProgress.Heroes).reduce((sum, hero) => sum + hero.Level - Heroes.startLevel, 0),
  masters: ({ playerProgress }) => countMasters(playerProgress),
  roadmapLevel: ({ playerProgress }) => getOrtellPathLevel(playerProgress.Points[Track.Style]),
  passLevel: ({ passLevel }) => passLevel,
};

// The progress of each of `quests` once `counters` have happened. It never falls, and stops at the goal.
function questProgress(request) {
  const { quests, counters, chapter, playerProgress } = request;
  return quests.map(({ id, progress, premium }) => {
    const quest = Quests.daily[id] ?? StoryTasks[id];
    const isOpen = quest && (quest.chapter ?? chapter) === chapter && (!premium || playerProgress.HasPremiumFP);
    if (!isOpen) return progress;
    const reached = quest.total ? Totals[quest.total](request) : progress + (counters[quest.counter] ?? 0);
    return Math.max(progress, Math.min(reached, quest.goal));
  });
}
