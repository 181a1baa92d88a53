// What a product of the store gives, or null.
function inAppProduct(id) {
  return Shop.inApps[id] ?? null;
}

// Null for a code that never existed.
function promoCode(code) {
  return Object.hasOwn(Codes, code) ? Codes[code] : null;
}
