namespace Pexa.Meta.PresentationModels;

/// <summary>Shows reward windows. Each subscription to a stream returned here opens dialogs of its own.</summary>
public interface IRewardNavigator
{
    /// <summary>Fires when the player has accepted a reward.</summary>
    IObservable<Unit> OnRewardClaim { get; }

    /// <param name="previousProgress">The progress before the match, by quest id.</param>
    IObservable<Unit> ShowQuestProgress(IReadOnlyDictionary<int, int> previousProgress);
    IObservable<Unit> OpenReward(Order order, Action? onOpen = null, Action? onClose = null);

    /// <summary>
    /// Opens the next stored reward. Fires once, when the player has accepted it or when there is none.
    /// </summary>
    IObservable<Unit> TryOpenRewardFromStorage(Action? afterClaim = null);
}
