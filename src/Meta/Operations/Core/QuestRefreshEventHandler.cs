using Kestro.Networking;
using Kestro.Offline.Queue;

namespace Pexa.Meta.Operations;

public sealed class QuestRefreshEventHandler(
    INetworkEventsBroadcaster<MSP.Event> events,
    PlayerState playerState,
    IOfflineQueueSize unaccepted
) : SimpleEventHandler<pexaDTO.QuestData>(events, playerState, MSP.Event.QUEST_REFRESH_EVENT)
{
    readonly Dictionary<int, int> _preBattleQuestProgress = [];

    /// <summary>For each quest that the last event moved, where it stood before. Quests are matched by their place in
    /// the list.</summary>
    public IReadOnlyDictionary<int, int> PreBattleQuestProgress => _preBattleQuestProgress;

    protected override void FillPlayerState(Player newState, pexaDTO.QuestData message)
    {
        _preBattleQuestProgress.Clear();
        foreach (var (old, now) in newState.QuestData.QuestsList.Zip(message.Quests))
        {
            if (old.Id == now.Id && old.Progress != now.Progress)
                _preBattleQuestProgress[old.Id] = old.Progress;
        }

        // An event can cross a claim on its way to the server. Shown as open again, the quest could be paid twice here.
        var claimed = newState.QuestData.GetAllQuests().Where(quest => quest.Done).Select(quest => quest.Id).ToList();
        PlayerConverter.FillQuestData(newState.QuestData, message);
        if (unaccepted.Size() > 0)
            claimed.ForEach(id => newState.ClaimQuest(id));
    }
}
