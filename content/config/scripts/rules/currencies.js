/**
 * Answers from the Currencies table which currencies are active, how each looks and what a
 * shortfall costs in another one; an inactive currency is left off the list but can still be
 * looked up by id.
 */
function getAllActiveCurrencyId() {
  return idsOf(Currencies).filter((type) => !Currencies[type].inactive);
}

function getCurrencySettings(type) {
  const currency = Currencies[type];
  if (!currency) return null;
  return {
    positionPriority: type,
    alias: `currency_${type}`,
    icon: currency.icon,
    bigIcon: currency.icon,
    showInModules: currency.bar,
    color: currency.colors[0],
    gradient: Look.gradient(currency.colors),
  };
}

// What the missing amounts cost. Currencies that cannot be bought this way are left out of the quote.
function additionalCurrencyPurchase({ NeededCurrency }) {
  const offered = idsOf(NeededCurrency).filter((type) => Currencies[type]?.exchange && NeededCurrency[type] > 0);
  const costs = offered.map((type) => {
    const { per, price, currency } = Currencies[type].exchange;
    // Part of a lot costs a whole one: 25 missing gold, at 1 ruby per 10, costs 3 rubies.
    return Loot.currency(currency, Math.ceil(NeededCurrency[type] / per) * price);
  });
  // Costs in the same currency merge, so 25 gold and 2 keys come to 3 + 40 = 43 rubies. The loot
  // is the exact shortfall, not the rounded lots.
  return {
    Price: Loot.sum(costs).Currencies ?? {},
    Loot: { Currencies: mapOf(offered, (type) => NeededCurrency[type]) },
  };
}

function getRewardsIcons() {
  return RewardIcons;
}

function getRewardTimeSchedule() {
  return Time.daily();
}
