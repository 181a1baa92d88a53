/*
 * Turns the player's season data into positions and fractions along the track. Levels count from 1
 * and list indices from 0, so the methods that deal in indices convert by one. The bar's length,
 * value and start all rest on LevelLength, the size of a level plus the gap after it, and
 * therefore have to change together.
 */
using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The track of the season pass: its levels, the progress bar along them, and buttons that scroll to the most valuable
/// rewards.
/// </summary>
public sealed class FandraPassRoadmapPresentationModel(
    IReadOnlyList<IFandraPassMilestonePresentationModel> items,
    IItemSizeProvider itemSizes,
    FandraPassServices pass,
    IRoadmapNavigationButtonFactory navigationButtons,
    ScrollsConfig config
) : BaseRecycleCollectionPresentationModel<IFandraPassMilestonePresentationModel>(items, keepPosition: false, itemSizes)
{
    public const float PROGRESSBAR_SHIFT = -40;

    readonly Dictionary<int, IRoadmapNavigationRewardButtonPresentationModel?> _valuableRewardButtonModels = [];

    public ScrollsConfig.ScrollModel Gaps => config.GetFandraModel();

    IReadOnlyDictionary<int, RewardResult> ValuableRewards =>
        field ??= pass.Mediator.Dispatch(new FandraPassQuery.GetFandraPassValuableRewards());

    float LevelLength => ItemSizeProvider.Get(PoolableComponentType.FandraPassMilestone) + Gaps.Space;

    /// <summary>
    /// Level 0 has no item of its own and falls back to the first one; level 5 gives index 4.
    /// </summary>
    public override int GetCurrentItemIndex() => Math.Max(0, pass.Season.Level - 1);

    /// <summary>The length of the progress bar.</summary>
    public float GetScrollSize() =>
        pass.MaxLevel * LevelLength + ItemSizeProvider.Get(PoolableComponentType.FandraPassInfiniteReward) / 2;

    /// <summary>
    /// The last level is set to 1 directly. Its computed fraction would stop short of that, because
    /// the length of the bar also covers half of the endless box.
    /// </summary>
    public IObservable<ProgressBarPresentationModel> GetProgressBarModel() =>
        pass.Following(() =>
            new ProgressBarPresentationModel(
                pass.Season.Level >= pass.MaxLevel ? 1 : FractionAt(LevelLength * GetExactLevel()),
                maxValue: 1,
                minValue: FractionAt(0),
                state: "Default"
            )
        );

    public IEnumerable<int> GetValuableIndices() => ValuableRewards.Keys.Select(level => level - 1);

    public IRoadmapNavigationRewardButtonPresentationModel? GetNavigationButtonModel(int index)
    {
        var level = index + 1;
        if (_valuableRewardButtonModels.TryGetValue(level, out var existing))
            return existing;
        if (!ValuableRewards.TryGetValue(level, out var reward))
            return null;
        var button = navigationButtons.CreateRewardNavigationButton(reward);
        _valuableRewardButtonModels[level] = button;
        return button;
    }

    public IObservable<Unit> GetNavigationButtonUpdateObservable() => pass.Following(() => Unit.Default);

    public bool ShouldIgnoreNavigationIndex(int index) =>
        pass.State.State.IsFandraPassRewardClaimed(index + 1, paid: true);

    /// <summary>
    /// With a scroll size of 2200, position 500 gives 460 / 2160, about 0.21. Position 0 gives a
    /// small negative number, which the progress bar takes as its lowest value.
    /// </summary>
    float FractionAt(float position) => (position + PROGRESSBAR_SHIFT) / (GetScrollSize() + PROGRESSBAR_SHIFT);

    /// <summary>
    /// The player's level with a fraction for the progress towards the next one: 2.5 is half way from level 2 to 3.
    /// </summary>
    float GetExactLevel()
    {
        var level = pass.Season.Level;
        var thresholds = pass.Thresholds;
        var start = thresholds.GetValueOrDefault(level);
        var span = thresholds.GetValueOrDefault(level + 1) - start;
        // If level 2 is reached at 100 points and level 3 at 200, 150 points give 2 + 50 / 100 =
        // 2.5. Without a next level the span isn't positive, and the level stays whole. The cast
        // keeps the division from dropping the fraction.
        return span > 0 ? level + (float)(pass.Season.Points - start) / span : level;
    }
}
