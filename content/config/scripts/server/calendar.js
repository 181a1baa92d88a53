// Where a moment lies among days and seasons.
function calendar(time) {
  const day = Time.dayOf(time);
  return { day, season: Time.seasonOf(time), nextDay: Time.startOfDay(day + 1) };
}

// The banners that are open; `endsAt` is null for those that stay.
function currentBanners(time) {
  const week = Time.weekOf(time);
  return [
    ...idsOf(Gacha.banners).map((id) => ({ id, endsAt: null })),
    { id: Gacha.weekly.firstId + week, endsAt: Time.startOfWeek(week + 1) },
  ];
}

// The promos that a player is offered. `bought` lists those that were taken, `subscriptions` the in-apps that still run.
function currentPromos({ time, playerProgress, bought, subscriptions }) {
  const isOffered = (promo) => playerProgress.NumberOfGames >= (promo.afterMatches ?? 0) && !subscriptions.includes(promo.inApp);
  const promos = idsOf(Shop.promos)
    .filter((id) => isOffered(Shop.promos[id]))
    .map((id) => ({ id, endsAt: null }));

  const week = Time.weekOf(time);
  const item = weeklyItem(week);
  if (!ownsItem(playerProgress, item.kind, item.id)) {
    promos.push({ id: Shop.weekly.firstId + week, endsAt: Time.startOfWeek(week + 1) });
  }
  return promos.filter((promo) => !bought.includes(promo.id));
}
