using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class QuestClaimReward : MetaHandler<Int32Value>
{
    protected override IMessage? Handle(MetaCall call, Int32Value request)
    {
        var player = call.Player;
        var quest = Quests.Find(player, request.Value) ?? throw new MetaError(RequestErrorCode.QuestInvalid);

        // The quests may have been sent while a claim was on its way. The client then shows the quest as open, and the
        // player may claim it again.
        if (quest.Done)
        {
            call.ResendQuests();
            return null;
        }
        MetaError.Unless(quest.Progress >= Quests.GoalOf(call, quest), RequestErrorCode.QuestInvalid);
        var claim = new
        {
            questID = quest.Id,
            isPremium = quest.Premium,
            seasonID = player.FandraPassSeason.Id,
            playerProgress = call.Progress,
            seed = player.QuestData.Seed,
        };
        var reward = call.Rules.Call<Reward>("getQuestReward", claim);
        Orders.AddLoot(call, reward.Loot);
        quest.Done = true;
        player.QuestData.Seed = reward.NewSeed;
        return null;
    }
}
