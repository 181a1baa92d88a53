/*
 * Creates the row models of the story's task list. It looks up the player's quest by id and passes
 * its done flag and progress on as plain values, so a row does not follow later changes of the
 * quest and has to be created anew.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Story;

namespace Pexa.Meta.PresentationModels;

public interface IStoryTaskFactory
{
    /// <param name="questInfo">The quest. The player must have it.</param>
    IStoryTaskPresentationModel Create(QuestInstanceInfo questInfo, StoryTaskPaddingState paddingState);
}

public sealed class StoryTaskFactory(
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    IRewardDataFactory rewardData,
    ILocalizationProvider localization,
    IMetaNavigator navigator,
    IPendingCurrencyAnimation pendingAnimation,
    IRewardCardModelFactory cards
) : IStoryTaskFactory
{
    public IStoryTaskPresentationModel Create(QuestInstanceInfo questInfo, StoryTaskPaddingState paddingState)
    {
        // The list builder leaves out quests that the player does not have before it calls this.
        var quest = state.State.QuestData.GetQuest(questInfo.Id);
        return new StoryTaskPresentationModel(
            quest.Id,
            quest.Done,
            quest.Progress,
            paddingState,
            mediator,
            rewardData,
            localization,
            navigator,
            pendingAnimation,
            cards
        );
    }
}
