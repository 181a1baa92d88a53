function getTips() {
  return range(1, Lobby.tips.count).map((id) => ({ headerAlias: `tip_${id}_header`, descriptionAlias: `tip_${id}` }));
}

function getTipsTimeToShow() {
  return Lobby.tips.seconds;
}

function getJokeToolTips() {
  return range(1, Lobby.jokes.count).map((id) => `joke_${id}`);
}

function getJokeTooltipTimeToShow() {
  return Lobby.jokes.seconds;
}

function getPatchnotesIndex() {
  return Lobby.patchNotes;
}

function getPatchnotesPopupInfo() {
  return Look.popup("patch_notes", null);
}

// The event is the season.
function getCurrentEvent(time) {
  const season = Time.seasonOf(time);
  const end = getFandraPassEndDate(season);
  const image = `hero/${seasonTheme(season).hero}`;
  const { afterMatches, midRoadmapLevel, daysBeforeEnd } = Lobby.seasonPopups;
  return {
    id: season,
    StartDate: getFandraPassStartDate(season),
    EndDate: end,
    popups: {
      atStart: Look.popup("season_start", image),
      atEnd: Look.popup("season_end", image),
      midSeason: Look.popup("season_mid", image),
    },
    popupsConditions: {
      ortellPathLvlForMidPopup: midRoadmapLevel,
      matchesNeededForStartPopup: afterMatches,
      dateForEndPopup: end - daysBeforeEnd * Time.day,
    },
  };
}

// The guided level-up is always that of the first hero.
function isMetaTutorialAvailable(progress) {
  const heroId = Account.start.hero;
  return { available: progress.Heroes[heroId]?.Level === Heroes.startLevel, heroId };
}

function getSocialNetworksSettings() {
  return Lobby.socials.map((page, place) => ({ sortingOrder: place, icon: `social/${page}`, url: `${Lobby.site}/${page}`, altUrl: null }));
}

function showDiscordPopup(progress) {
  return Lobby.community.show && progress.NumberOfGames >= Lobby.community.afterMatches;
}

function getRateUsPopupSettings() {
  const { show, afterMatches, onlyAfterWin } = Lobby.rateUs;
  return { numberOfGamesBeforeShow: afterMatches, show, showCondition: onlyAfterWin ? 1 : 0 };
}

function getRateUsPopupType() {
  return Lobby.rateUs.withTeaser ? 0 : 1;
}

function getStarsToRedirect() {
  return Lobby.rateUs.starsForStore;
}
