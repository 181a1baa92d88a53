function questOf(id) {
  const quest = Quests.daily[id] ?? StoryTasks[id];
  if (!quest) throw new Error(`There is no quest ${id}.`);
  return quest;
}

// What a quest is about. Its text and its picture are named after that.
function subjectOf(quest) {
  return quest.counter ?? quest.total;
}

function getAllQuestsId() {
  return [...idsOf(Quests.daily), ...idsOf(StoryTasks)];
}

function getQuestCondition({ id }) {
  return questOf(id).goal;
}

function getQuestDescription({ id }) {
  return Look.text(`quest_${id}`, questOf(id).goal);
}

function getQuestById(id) {
  return { ID: id, Description: getQuestDescription({ id }) };
}

function getQuestImage(id) {
  return { heroImage: null, pickUpImage: Quests.pictures[subjectOf(questOf(id))] };
}

function getQuestVisualPreset(type) {
  const colors = Quests.colors[type] ?? Look.dusk;
  return {
    bgGradient: Look.gradient(colors),
    pattern: type === QuestType.Story,
    decor: null,
    bottomGradient: Look.gradient([colors[1], Colors.night]),
  };
}

// Where the "Go" button of a quest leads; null for none.
function getGameModuleForQuest({ id }) {
  return questOf(id).module ?? null;
}

function getQuestReward({ questID, isPremium, seed }) {
  const dailyReward = isPremium ? Quests.premiumReward : Quests.reward;
  return Loot.reward(questID in StoryTasks ? Story.questReward : dailyReward, seed);
}

function getQuestVisualReward({ questID, isPremium }) {
  return getQuestReward({ questID, isPremium, seed: 0 });
}
