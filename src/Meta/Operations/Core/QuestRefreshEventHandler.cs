using Kestro.Networking;
using Kestro.Offline.Queue;

namespace Pexa.Meta.Operations;

public sealed class QuestRefreshEventHandler(
    INetworkEventsBroadcaster<MSP.Event> events,
    PlayerState playerState,
    IOfflineQueueSize unacceptedRequests
) : SimpleEventHandler<pexaDTO.QuestData>(events, playerState, MSP.Event.QUEST_REFRESH_EVENT)
{
    readonly Dictionary<int, int> _preBattleQuestProgress = [];

    /// <summary>The previous progress of each quest that has changed with the last event, by id. Old and new quests are
    /// compared by their index in the list.</summary>
    public IReadOnlyDictionary<int, int> PreBattleQuestProgress => _preBattleQuestProgress;

    protected override void FillPlayerState(Player newState, pexaDTO.QuestData message)
    {
        _preBattleQuestProgress.Clear();
        foreach (var (old, updated) in newState.QuestData.QuestsList.Zip(message.Quests))
        {
            if (old.Id == updated.Id && old.Progress != updated.Progress)
                _preBattleQuestProgress[old.Id] = old.Progress;
        }

        // The server may have sent the event before it received the latest claims. These quests must stay claimed,
        // because otherwise the client would give their rewards twice.
        var claimed = newState.QuestData.GetAllQuests().Where(quest => quest.Done).Select(quest => quest.Id).ToList();
        PlayerConverter.FillQuestData(newState.QuestData, message);
        if (unacceptedRequests.Size() > 0)
            claimed.ForEach(id => newState.ClaimQuest(id));
    }
}
