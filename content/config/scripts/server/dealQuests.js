// The daily quests of a day. `deal` counts how often the player has asked for new ones on it.
function dealQuests({ day, deal }) {
  // Each day starts one further than a deal is long, so that the same four do not always come together.
  const first = day * (Quests.perDeal + 1) + deal * Quests.perDeal;
  return range(0, Quests.perDeal - 1).map((place) => ({
    id: inTurn(idsOf(Quests.daily), first + place),
    premium: place === Quests.perDeal - 1,
  }));
}
