namespace Pexa.Meta.PresentationModels;

/// <summary>Shows the player's points of the season, and how many the next level needs.</summary>
public interface IFandraPassWidgetModel
{
    IObservable<LabelModel> CountLabel { get; }
    IObservable<bool> Clickable { get; }
    void ButtonClick();
}

/// <summary>The widget in the top bar of the menus.</summary>
/// <param name="clickable">Whether a click offers to buy levels. After the last level it never does.</param>
public sealed class FandraPassWidgetModel(
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    IMetaNavigator navigator,
    bool clickable
) : IFandraPassWidgetModel
{
    public IObservable<LabelModel> CountLabel =>
        state
            .Observe(player => player.FandraPassSeason.Points)
            .Select(points => FandraPassProgress.LabelOf(points, state.State, mediator));

    public IObservable<bool> Clickable =>
        state
            .Observe(player => player.FandraPassSeason.Level)
            .Select(level => clickable && level < mediator.Dispatch(new FandraPassQuery.GetFandraPassMaxLevel()));

    public void ButtonClick() => navigator.BuyBattlePassLevels();
}

/// <summary>The widget after a match. It counts up as the points of completed quests fly to it.</summary>
public sealed class CoreFandraPassWidgetModel(
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    IPendingCurrencyAnimation pendingAnimation,
    int currentPoints
) : IFandraPassWidgetModel
{
    public IObservable<LabelModel> CountLabel =>
        pendingAnimation
            .OnTriggerFandraPassPoints.Scan(currentPoints, (points, flight) => points + flight.Amount)
            .StartWith(currentPoints)
            .Select(points => FandraPassProgress.LabelOf(points, state.State, mediator));

    public IObservable<bool> Clickable => Observable.Return(false);

    public void ButtonClick() { }
}

static class FandraPassProgress
{
    /// <summary>
    /// The points and the points that the next level needs. After the last level it shows a full count.
    /// </summary>
    public static LabelModel LabelOf(int points, Player player, IMediator mediator)
    {
        var costs = mediator.Dispatch(new FandraPassQuery.GetFandraPassLevelUpCost());
        if (!costs.TryGetValue(player.FandraPassSeason.Level + 1, out var goal))
        {
            goal = costs.Values.LastOrDefault();
            points = goal;
        }
        return LabelModel.Literal(FormattableString.Invariant($"<alpha=#FF>{points} / <alpha=#84>{goal}"));
    }
}
