/*
 * Claims quest rewards and reloads quests. ClaimReward checks a quest, gives its loot, marks it as
 * claimed and moves the random seed on. ClaimAllQuestRewards finds the completed quests of a type
 * and dispatches one ClaimReward for each. RefreshQuests replaces local quest data with the
 * server's answer. Claims and refreshes both write to the player's QuestData, which also holds the
 * seed that reward queries read.
 */
using Google.Protobuf.WellKnownTypes;
using Pexa.Meta.Models;

namespace Pexa.Meta.Operations;

public static class QuestsCommand
{
    public sealed record ClaimReward(int ID, LootStorageType LootStorageType) : IQueuedCommand
    {
        public sealed class Handler(
            INetworkConnectionRequestState requests,
            PlayerState playerState,
            IOfflineModificationCommitter committer,
            IMediator mediator
        ) : OfflineQueuedCommandHandler<ClaimReward>(requests, playerState, committer)
        {
            /// <summary>
            /// Checks that the quest exists and is unclaimed, but not that it is completed.
            /// ClaimAllQuestRewards compares the progress before it dispatches; other callers have
            /// to know that it is reached.
            /// </summary>
            protected override ValidationResult Validate(ClaimReward request, Player state)
            {
                if (!state.QuestData.HasQuest(request.ID))
                    return ValidationResult.Invalid($"Cant find quest with id {request.ID}");
                return Require.That(!state.IsQuestClaimed(request.ID), $"Quest with id {request.ID} already claimed.");
            }

            protected override void HandleResponse(ClaimReward request, Player newState)
            {
                // Comes before the first change, so a missing answer throws while the new state is
                // still untouched by this method.
                var reward =
                    mediator.Dispatch(new QuestsQuery.GetQuestReward(request.ID))
                    ?? throw new InvalidOperationException($"getQuestReward has no answer for quest {request.ID}.");
                mediator.Dispatch(
                    new AccountCommand.GiveLoot(
                        newState,
                        reward.Loot,
                        request.LootStorageType,
                        AssetsChangeReason.QuestReward
                    )
                );
                newState.ClaimQuest(request.ID);
                // The seed is an input of GetQuestReward. Passing on the new one makes the next
                // claim draw from the next seed instead of repeating this one.
                newState.QuestData.MutateSeed(reward.NewSeed);
            }

            protected override MSP.Request? GetOfflineRequest(ClaimReward request, Player state, out IMessage? message)
            {
                // The server gets the quest id alone; the loot and the seed aren't part of the
                // request.
                message = new Int32Value { Value = request.ID };
                return MSP.Request.QUEST_CLAIM_REWARD;
            }
        }
    }

    /// <summary>Claims the rewards of all completed quests of a type. The claims are queued, and the command doesn't
    /// wait for them.</summary>
    public sealed record ClaimAllQuestRewards(QuestType QuestType, LootStorageType LootStorageType) : ICommand
    {
        public sealed class Handler(IReadOnlyStateContainer<Player> state, IMediator mediator)
            : CommandHandler<ClaimAllQuestRewards, Unit>
        {
            public override Unit Handle(ClaimAllQuestRewards request)
            {
                // Quests that are done are skipped, and reaching the condition exactly is enough:
                // with a condition of 5, a progress of 5 is claimed and 4 isn't. Each claim is
                // validated again by its own handler.
                foreach (var quest in state.State.QuestData.GetQuests(request.QuestType))
                    if (!quest.Done && quest.Progress >= mediator.Dispatch(new QuestsQuery.GetQuestCondition(quest.Id)))
                        mediator.Dispatch(new ClaimReward(quest.Id, request.LootStorageType)).Subscribe();
                return Unit.Default;
            }
        }
    }

    public sealed record RefreshQuests : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errors, PlayerState state)
            : OnlineCommandHandler<RefreshQuests, pexaDTO.QuestData>(executor, errors)
        {
            protected override MSP.Request Request => MSP.Request.REFRESH_QUESTS;

            protected override ValidationResult Validate(RefreshQuests command) => ValidationResult.Valid;

            protected override IMessage GetRequestArgs(RefreshQuests command) => new Empty();

            protected override void HandleResponse(pexaDTO.QuestData response, RefreshQuests command)
            {
                // Fills the existing QuestData object of the player, so the object itself stays in
                // place.
                state.Change(player => PlayerConverter.FillQuestData(player.QuestData, response));
                Log.Info($"[Quests] Quests updated! CurrentTime: {DateTime.Now}");
            }
        }
    }
}
