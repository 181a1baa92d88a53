namespace Pexa.Meta.State;

public static class QuestHelper
{
    public static bool HasQuest(this QuestData questData, int id) => Find(questData, id) != null;

    /// <summary>Returns a quest. Check <see cref="HasQuest"/> first, because a missing quest can't be read.</summary>
    public static Quest GetQuest(this QuestData questData, int id)
    {
        if (Find(questData, id) is { } quest)
            return quest;
        Log.Error($"Cant find quest with id {id}");
        return default;
    }

    public static bool IsQuestClaimed(this Player player, int id) => Find(player.QuestData, id)?.Done ?? false;

    public static void ClaimQuest(this Player player, int id)
    {
        foreach (var quest in player.QuestData.QuestsList.Where(quest => quest.Id == id))
            quest.Done = true;
    }

    public static IEnumerable<Quest> GetAllQuests(this QuestData questData) =>
        questData.QuestsList.Where(quest => !quest.IsEmpty());

    public static IEnumerable<Quest> GetQuests(this QuestData questData, QuestType type) =>
        questData.GetAllQuests().Where(quest => quest.Type == type);

    static Quest? Find(QuestData questData, int id) => questData.QuestsList.Find(quest => quest.Id == id);
}
