// What lies on one player's shelf of a daily section until the next refresh.
function pickOffers({ shopType, playerProgress, seed }) {
  const random = new Random(seed);
  if (shopType === Section.Upgrades) {
    const possible = offersOf(Section.Upgrades, playerProgress).filter((offer) => !offer.hiddenOffer);
    return random.pickSome(possible, Shop.upgrades.slots);
  }
  const lockedHeroes = allHeroes().filter((hero) => !(hero in playerProgress.Heroes));
  const missingItems = AllItems.filter((item) => !ownsItem(playerProgress, item.kind, item.id));
  return [
    giftOffer(),
    ...random.pickSome(lockedHeroes, Shop.daily.shards.slots).map(shardOffer),
    ...random.pickSome(missingItems, Shop.daily.items.slots).map(itemOffer),
  ];
}

// An offer as it stands now for this player, or null.
function findOffer({ shopType, id, playerProgress }) {
  if (shopType === Section.Promo) return getPromoOfferById(id);
  return offersOf(shopType, playerProgress).find((offer) => offer.id === id) ?? null;
}
