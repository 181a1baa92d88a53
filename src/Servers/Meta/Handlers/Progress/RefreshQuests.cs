using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Pexa.Meta.Network;

namespace Pexa.Servers.Handlers;

/// <summary>Deals the quests of a new day. If all quests of this day are done and the player has watched an ad for
/// more, it deals another set.</summary>
sealed class RefreshQuests : MetaHandler<Empty>
{
    protected override IMessage Handle(MetaCall call, Empty request)
    {
        var quests = call.Player.QuestData;
        var isAllDone = quests.Quests.Where(Quests.IsDaily).All(quest => quest.Done);
        if (!Quests.StartDay(call, out var leftOver) && isAllDone && call.Notes.PaidQuestDeals > 0)
        {
            call.Notes.PaidQuestDeals--;
            Quests.Deal(call, call.Notes.QuestDeal + 1);
        }
        if (leftOver != null)
            call.Push(
                MSP.Event.PENDING_ORDERS_APPEARED,
                new quibDTO.PendingOrdersAppeared { NewOrders = { leftOver } }
            );
        return quests;
    }
}
