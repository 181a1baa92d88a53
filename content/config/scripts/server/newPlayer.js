// What a player begins with. Shelves, quests, banners and the season come with the first day.
function newPlayer() {
  const { hero, loot, wheel, countryCode, logLevel } = Account.start;
  return {
    hero,
    loot: Loot.sum([wholeHero(hero), loot]),
    // Default skins of toys count as owned without being listed; the other defaults do not.
    items: AllItems.filter((item) => item.isDefault && item.kind !== Kind.Skin),
    avatar: Items[Kind.Avatar].defaults[0],
    frame: Items[Kind.Frame].defaults[0],
    background: Items[Kind.Background].defaults[0],
    wheel: wheel.map(([type, id], position) => ({ position, type, id })),
    storyQuests: idsOf(StoryTasks),
    countryCode,
    logLevel,
  };
}

// The variables of a player who has seen every tutorial.
function tutorialDone() {
  return { ...mapOf(Account.menuTutorials, () => "1"), TTRF: String(Matches.tutorialGames) };
}

// Null for a number that names no preset.
function presetLoot(preset) {
  return Account.presets[preset] ?? null;
}

function testOrderLoot() {
  return Account.testOrder;
}

function allItems() {
  return AllItems;
}

function wheelSize() {
  return ItemRules.wheelSize;
}

// The tests that the name dialog makes, made again.
function isNameAllowed(name) {
  const isIn = (pairs, code) => pairs.some((first, i) => i % 2 === 0 && first <= code && code <= pairs[i + 1]);
  const codes = name.split("").filter((sign) => !SymbolsRanges.exclude.includes(sign)).map((sign) => sign.charCodeAt(0));
  return (
    name.length <= UserConstants.maxDisplayNameLength &&
    SymbolsRanges.ranges.some((pairs) => codes.every((code) => isIn(pairs, code))) &&
    censureWord(name).verified
  );
}
