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

// An offer as it stands now for this player, or null. What the player has won elsewhere since is not for sale.
// `pending` holds the loots that the player has won and not accepted yet.
function findOffer({ shopType, id, playerProgress, pending }) {
  const offers = shopType === Section.Promo ? [getPromoOfferById(id)] : offersOf(shopType, playerProgress);
  const offer = offers.find((offer) => offer?.id === id);
  if (!offer) return null;
  return ownsAllOf(playerProgress, pending, offer.loot) ? { ...offer, hiddenOffer: true } : offer;
}

// Whether a loot is made of items and heroes alone, and the player has them all. Pending items count.
function ownsAllOf(progress, pending, { Customizations = {}, Shards = {}, ...rest }) {
  const isPending = (kind, id) => pending.some((loot) => loot.Customizations[kind]?.includes(id));
  const isOwned = [
    ...idsOf(Customizations).flatMap((kind) => Customizations[kind].map((id) => ownsItem(progress, kind, id) || isPending(kind, id))),
    ...idsOf(Shards).map((hero) => hero in progress.Heroes),
  ];
  return Object.keys(rest).length === 0 && isOwned.length > 0 && isOwned.every(Boolean);
}
