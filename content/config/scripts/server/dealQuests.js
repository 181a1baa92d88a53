// The daily quests of a day. `deal` counts how often the player has asked for new ones on it.
// A player who still plays the tutorial's matches can't choose the arcade yet.
function dealQuests({ day, deal, games }) {
  const choice = idsOf(Quests.daily).filter((id) => Quests.daily[id].counter !== "arcade" || games >= Matches.tutorialGames);
  // Each day starts one further than a deal is long, so that the same four do not always come together.
  const first = day * (Quests.perDeal + 1) + deal * Quests.perDeal;
  return range(0, Quests.perDeal - 1).map((place) => ({
    id: inTurn(choice, first + place),
    premium: place === Quests.perDeal - 1,
  }));
}

// What a player has earned with daily quests and not claimed, as one loot; null for nothing.
function unclaimedQuestLoot(quests) {
  const finished = quests.filter(({ id, progress }) => progress >= Quests.daily[id]?.goal);
  if (finished.length === 0) return null;
  return Loot.sum(finished.map(({ id, premium }) => getQuestReward({ questID: id, isPremium: premium }).loot));
}
