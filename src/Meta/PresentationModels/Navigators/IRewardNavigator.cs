namespace Pexa.Meta.PresentationModels;

/// <summary>Shows rewards. Each subscription to one of its streams opens dialogs of its own.</summary>
public interface IRewardNavigator
{
    /// <summary>A reward was accepted.</summary>
    IObservable<Unit> OnRewardClaim { get; }

    /// <param name="previousProgress">By quest.</param>
    IObservable<Unit> ShowQuestProgress(IReadOnlyDictionary<int, int> previousProgress);
    IObservable<Unit> OpenReward(Order order, Action? onOpen = null, Action? onClose = null);

    /// <summary>Tells once, when the reward is accepted or there is none.</summary>
    IObservable<Unit> TryOpenRewardFromStorage(Action? afterClaim = null);
}
