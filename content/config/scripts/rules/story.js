// The story's tasks by quest id, each with its `chapter`; and by chapter the story points at which it opens.
var StoryTasks = {};
var StoryCosts = {};
(function layOutStory() {
  let points = 0;
  Story.chapters.forEach(({ tasks }, index) => {
    const chapter = index + 1;
    StoryCosts[chapter] = points;
    points += tasks.length * Story.questReward.Points[Track.Story];
    tasks.forEach((task, place) => {
      StoryTasks[Story.firstQuest + 10 * chapter + place + 1] = { ...task, chapter };
    });
  });
})();

function getStoryMaxChapter() {
  return Story.chapters.length;
}

function getStoryLvlUpCost() {
  return StoryCosts;
}

function getCurrentStoryChapter(points) {
  let chapter = 1;
  while (points >= StoryCosts[chapter + 1]) chapter++;
  return chapter;
}

function getStoryChapterQuests(chapter) {
  return idsOf(StoryTasks)
    .filter((id) => StoryTasks[id].chapter === chapter)
    .map((id) => ({ Id: id, Progress: 0, QuestType: QuestType.Story, SeasonId: null, IsPremium: false, IsActive: true }));
}

function chapterRewards(chapter) {
  return Story.chapters[chapter - 1]?.rewards ?? [];
}

function getStoryChapterReward({ levels, seed }) {
  return { loot: Loot.sum(levels.flatMap(chapterRewards)), seed };
}

function getStoryChapterVisualReward(chapter) {
  return { [chapter]: Loot.reward(Loot.sum(chapterRewards(chapter))) };
}

// The clubhouse grows with every chapter.
function getStoryChapterVisualSettings(chapter) {
  const shown = Math.max(1, Math.min(chapter, getStoryMaxChapter()));
  return { dojoImage: `chapter/${shown}`, dojoBg: "chapter/background", dojoChanged: true };
}

// The story is told by its tasks; it has no conversations.
function getDialogs() {
  return [];
}

function getDialogInfo() {
  return { leftPerson: null, rightPerson: null, dialog: [] };
}
