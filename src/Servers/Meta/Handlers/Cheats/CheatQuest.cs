using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatQuest : CheatHandler<CheatQuestRequest>
{
    protected override IMessage Handle(MetaCall call, CheatQuestRequest request)
    {
        var quest = Quests.Find(call.Player, request.QuestId) ?? throw new MetaError(RequestErrorCode.QuestInvalid);
        quest.Progress = Math.Clamp(request.NewProgress, 0, Quests.GoalOf(call, quest));
        return call.Player.QuestData;
    }
}
