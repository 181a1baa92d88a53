// An offer with every property that the game reads. `price` is never null: an offer without one has {}.
function makeOffer(id, { loot, price, inApp, preview, alias, order, hidden, discount, popup, visual }) {
  const product = Shop.inApps[inApp];
  return {
    id,
    previewReward: preview ?? null,
    price: price ?? {},
    loot: loot ?? product?.loot ?? product?.dailyLoot ?? {},
    in_app: product?.product ?? null,
    sortingOrder: order ?? 0,
    hiddenOffer: hidden ?? false,
    alias: alias ?? null,
    visualPreset: visual,
    promoOfferGroup: null,
    popupSettings: popup ? { popUpId: id, popUpTrigger: Trigger.EnterLobby } : null,
    profit: 0,
    discount: discount ?? null,
  };
}

function offerVisual(layout, { colors, image, timer, sale } = {}) {
  return {
    BGGradient: colors ? Look.gradient(colors) : null,
    MainGradient: null,
    Pattern: null,
    GradientRoundColor: colors?.[0] ?? null,
    BGColor: colors?.[1] ?? null,
    titleColor: Colors.paper,
    frame: null,
    timer: timer ?? false,
    strikethroughPrice: false,
    sale: sale ?? false,
    layout,
    Image: image ?? null,
    ImageOffset: null,
    ImageResolution: null,
  };
}

// Offers that show the card of their loot. There are many of them, so they bring no more than the game must read.
var CardVisual = { layout: Layout.Vertical };

function giftOffer() {
  return makeOffer(Shop.daily.giftId, {
    loot: { AdObject: AdPlace.Gift },
    preview: Ads[AdPlace.Gift].prizes.at(-1),
    alias: `offer_${Shop.daily.giftId}`,
    visual: offerVisual(Layout.Vertical, { colors: Look.grass, image: `offer/${Shop.daily.giftId}` }),
  });
}

function shardOffer(hero) {
  const { firstId, count, goldPerRarity } = Shop.daily.shards;
  return makeOffer(firstId + hero, {
    loot: Loot.shards(hero, count),
    price: Price.gold(goldPerRarity * Heroes.rarity[hero]),
    visual: CardVisual,
  });
}

function itemOffer({ kind, id, rarity }) {
  const { idStep, prices } = Shop.daily.items;
  return makeOffer(idStep * (kind + 1) + id, {
    loot: Loot.item(kind, id),
    price: prices[rarity],
    visual: CardVisual,
  });
}

// The game levels the hero up in the ordinary way when the order arrives, so the loot holds what that takes.
function upgradeOffer(progress, hero, newLevel) {
  const { cards, gold } = Heroes.levelUps[newLevel - 1];
  return makeOffer(Shop.upgrades.firstId + 10 * hero + newLevel, {
    loot: Loot.sum([Loot.cards(hero, cards), Loot.gold(gold), { HeroesToUpgrade: { [hero]: newLevel } }]),
    price: Shop.upgrades.prices[newLevel],
    hidden: progress.Heroes[hero]?.Level !== newLevel - 1,
    visual: CardVisual,
  });
}

function currencyOffer(id) {
  const row = Shop.currencies[id];
  const visual = offerVisual(row.small ? Layout.Small : Layout.Vertical, { colors: row.colors, image: `offer/${id}` });
  return makeOffer(id, { ...row, alias: `offer_${id}`, visual });
}

var AllDailyOffers = [giftOffer(), ...allHeroes().map(shardOffer), ...AllItems.filter((item) => !item.isDefault).map(itemOffer)];

// For the two daily sections this is all that they can ever hold. The server fills the player's slots, and the game joins both by id.
function offersOf(section, progress) {
  switch (section) {
    case Section.Daily:
      return AllDailyOffers;
    case Section.Upgrades:
      return allHeroes().flatMap((hero) => idsOf(Shop.upgrades.prices).map((level) => upgradeOffer(progress, hero, level)));
    case Section.Currencies:
      return idsOf(Shop.currencies).map(currencyOffer);
    default:
      return [];
  }
}

function generateShopForPlayer({ shopType, playerProgress, seed }) {
  return { Shop: offersOf(shopType, playerProgress), NewSeed: seed };
}

function weeklyItem(week) {
  return inTurn(PrizeItems.filter((item) => item.rarity === Shop.weekly.rarity), week);
}

// Null for an id that is no promo.
function getPromoOfferById(id) {
  if (id >= Shop.weekly.firstId) {
    const item = weeklyItem(id - Shop.weekly.firstId);
    const visual = offerVisual(Layout.Vertical, { colors: Shop.weekly.colors, timer: true });
    return makeOffer(id, { ...Shop.weekly, loot: Loot.item(item.kind, item.id), alias: "offer_weekly", visual });
  }
  const row = Shop.promos[id];
  if (!row) return null;
  const image = row.hidden ? null : `offer/${id}`;
  const visual = offerVisual(Layout.Square, { colors: row.colors, image, sale: row.sale });
  const discount = row.sale ? discountLabel(row.price[Currency.Ruby], worthInRubies(row.loot)) : null;
  return makeOffer(id, { ...row, alias: `offer_${id}`, discount, visual });
}

function generatePromoOffer({ offerId }) {
  return { offer: getPromoOfferById(offerId) };
}

function generatePromoOfferMany({ promoOfferSettings }) {
  return promoOfferSettings.offerId.map((offerId) => generatePromoOffer({ offerId })).filter((result) => result.offer);
}

function getShopTabsOrder() {
  return Shop.tabs;
}

function getShopSchedule() {
  return Time.daily();
}

function getShopVisualSettings(section) {
  return { infoAlias: Look.text(`shop_section_${section}`) };
}

function shopRefreshPlace(section) {
  return { [Section.Daily]: Ads[AdPlace.DailyShop], [Section.Upgrades]: Ads[AdPlace.UpgradesShop] }[section];
}

function canShopBeRefreshed({ shopType, refreshCounter }) {
  const place = shopRefreshPlace(shopType);
  return place !== undefined && refreshCounter < place.ads + place.paid;
}

function getShopRefreshPrice() {
  return shopRefreshPlace(Section.Daily).price;
}

function canUsePromoCode() {
  return true;
}

function getAllFreeOfferTypes() {
  return idsOf(Shop.freeOffers);
}

function getFreeOfferByType(id) {
  const row = Shop.freeOffers[id];
  if (!row) return null;
  return {
    ID: id,
    url: `${Lobby.site}/${row.page}`,
    includedRegions: [],
    excludedRegions: [],
    platforms: [],
    reward: row.loot,
    sortingOrder: id,
    visualSettings: {
      image: `offer/${row.page}`,
      icon: `social/${row.page}`,
      alias: `free_offer_${id}`,
      layout: Layout.Vertical,
      header: `free_offer_${id}_header`,
      rewardAlias: "free_offer_reward",
    },
    show: row.show,
    showNotification: row.show,
  };
}

function priceText(dollars) {
  return `$${dollars.toFixed(2)}`;
}

function getInAppSettings() {
  return mapOf(idsOf(Shop.inApps), (id) => {
    const { product, dollars, days } = Shop.inApps[id];
    return {
      ID: id,
      ProductID: product,
      LocalPrice: { default: priceText(dollars) },
      CashPrice: dollars,
      Type: days ? InAppType.Subscription : InAppType.Consumable,
    };
  });
}

// The crossed-out price of an offer that is worth `profit` times its price, in the notation of the store's text.
function getOfferOldPrice({ price, profit }) {
  return price.replace(/\d+(?:([.,])(\d+))?/, (number, point = ".", decimals = "") => {
    const oldPrice = Number(number.replace(",", ".")) * Math.max(1, profit);
    return oldPrice.toFixed(decimals.length).replace(".", point);
  });
}

function getUmoneyPriceForInApp(id) {
  return { value: Shop.inApps[id].dollars, code: "USD" };
}

function getUmoneyPriceStringForInApp(id) {
  return priceText(Shop.inApps[id].dollars);
}

function getSteamOfferInfo({ offerId }) {
  return { amount: Shop.inApps[offerId].dollars, description: Shop.inApps[offerId].product };
}
