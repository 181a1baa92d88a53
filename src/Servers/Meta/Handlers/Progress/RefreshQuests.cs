using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Pexa.Meta.Network;

namespace Pexa.Servers.Handlers;

/// <summary>Deals the new day's quests, or the next ones of this day if all are done and an ad has paid for more.</summary>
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
