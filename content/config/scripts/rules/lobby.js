// Each match's search begins with the next tip: few last long enough to show a second one.
function getTips({ numberOfGames }) {
  const ids = range(1, Lobby.tips.count);
  const first = numberOfGames % ids.length;
  return [...ids.slice(first), ...ids.slice(0, first)].map((id) => ({ headerAlias: `tip_${id}_header`, descriptionAlias: `tip_${id}` }));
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
  const theme = seasonTheme(season);
  const popup = (alias) => Look.popup(alias, `hero/${theme.hero}`, `season/${theme.id}`);
  const { afterMatches, midRoadmapLevel, daysBeforeEnd } = Lobby.seasonPopups;
  return {
    id: season,
    StartDate: getFandraPassStartDate(season),
    EndDate: end,
    popups: {
      atStart: popup("season_start"),
      atEnd: popup("season_end"),
      midSeason: popup("season_mid"),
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
