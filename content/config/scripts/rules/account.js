// `censuredNickname` is the name as it will be kept: trimmed, with single spaces.
function censureWord(name) {
  const tidy = name.trim().replace(/\s+/g, " ");
  const letters = Array.from(tidy.toLowerCase()).filter((sign) => !SymbolsRanges.exclude.includes(sign)).join("");
  const isLongEnough = tidy.length >= UserConstants.minDisplayNameLength;
  const isRude = Account.forbiddenWords.some((word) => word.test(letters));
  return { verified: isLongEnough && !isRude, censuredNickname: tidy };
}

// Free, and it has to be: the game never takes this price from its own wallet.
function getNicknameChangePrice() {
  return null;
}

function getAccountDeletionSettings() {
  return { isDeletionAvailable: true, deletionDelayInDays: Account.daysUntilErased };
}
