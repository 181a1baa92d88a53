// Turns a loot into what this player can use of it. Every grant passes through here, in the game and on the server.
function getConversionLoot({ loot, playerProgress }) {
  const { Cards, Shards, Customizations, ...unchanged } = loot;
  const parts = [unchanged];
  const convertedData = { cards: {}, shards: {} };

  // Shards come first. What they have filled of a locked hero's bar, cards of the same loot need not fill.
  const filled = {};
  const convertAll = (amounts, asItCame, record) => {
    for (const hero of idsOf(amounts ?? {})) {
      const result = convertHeroPieces(playerProgress, hero, amounts[hero], filled[hero] ?? 0);
      filled[hero] = (filled[hero] ?? 0) + (result.Shards?.[hero] ?? 0);
      parts.push(result);
      const isConverted = (result[asItCame]?.[hero] ?? 0) !== amounts[hero];
      if (isConverted) record[hero] = { loot: result, sourceAmount: amounts[hero] };
    }
  };
  convertAll(Shards, "Shards", convertedData.shards);
  convertAll(Cards, "Cards", convertedData.cards);

  for (const kind of idsOf(Customizations ?? {})) {
    parts.push(...convertItems(playerProgress, kind, Customizations[kind]));
  }
  return { loot: Loot.sum(parts), convertedData };
}

// Shards as long as the hero is locked, then cards, and gold once no level is left to buy.
function convertHeroPieces(progress, hero, count, shardsOnTheWay) {
  if (!(hero in Heroes.rarity)) return {};
  const owned = progress.Heroes[hero];
  if (owned) return owned.Level >= Heroes.maxLevel ? Loot.gold(count * Heroes.goldForSpareCard) : Loot.cards(hero, count);

  const missing = getHeroShardsToUnlock(hero) - (progress.Shards[hero] ?? 0) - shardsOnTheWay;
  const shards = Math.max(0, Math.min(count, missing));
  return Loot.sum([Loot.shards(hero, shards), Loot.cards(hero, count - shards)]);
}

// An item that is owned, or came earlier in the same loot, becomes token shards.
function convertItems(progress, kind, ids) {
  const known = ids.filter((id) => Items[kind]?.rarity[id]);
  return known.map((id, place) => {
    const isDuplicate = ownsItem(progress, kind, id) || known.indexOf(id) < place;
    return isDuplicate
      ? Loot.currency(Currency.TokenShard, Items[kind].rarity[id] * ItemRules.shardsForDuplicate)
      : Loot.item(kind, id);
  });
}

// What the same would cost in the shop. Offers that claim to save something are measured by this.
function worthInRubies(loot) {
  const items = Object.entries(loot.Customizations ?? {}).flatMap(([kind, ids]) =>
    ids.map((id) => Shop.daily.items.prices[Items[kind].rarity[id]]),
  );
  return [loot.Currencies ?? {}, ...items]
    .flatMap((amounts) => Object.entries(amounts))
    .reduce((sum, [type, amount]) => sum + amount * rubiesFor(type), 0);
}

function rubiesFor(type) {
  if (Number(type) === Currency.Ruby) return 1;
  const { exchange } = Currencies[type];
  return exchange?.currency === Currency.Ruby ? exchange.price / exchange.per : 0;
}

function dollarsFor(rubies) {
  const { dollars, loot } = Shop.inApps[Shop.currencies[8003].inApp];
  return (rubies * dollars) / loot.Currencies[Currency.Ruby];
}

// Claims are round, and never more than the truth.
function roundClaim(percent) {
  return Math.max(0, Math.floor(percent / 5) * 5);
}

function discountLabel(price, worth) {
  return `-${roundClaim(100 * (1 - price / worth))}%`;
}
