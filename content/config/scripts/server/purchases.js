// What a product of the store gives, or null.
function inAppProduct(id) {
  return Shop.inApps[id] ?? null;
}

// What a subscription gives for so many of its days.
function subscriptionLoot({ id, days }) {
  return Loot.sum(range(1, days).map(() => Shop.inApps[id].dailyLoot));
}

// Null for a code that never existed.
function promoCode(code) {
  return Object.hasOwn(Codes, code) ? Codes[code] : null;
}
