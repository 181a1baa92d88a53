namespace Pexa.Meta.PresentationModels;

/// <summary>The points of the season, against those of its next level.</summary>
public interface IFandraPassWidgetModel
{
    IObservable<LabelModel> CountLabel { get; }
    IObservable<bool> Clickable { get; }
    void ButtonClick();
}

/// <summary>In the top bar.</summary>
/// <param name="clickable">It sells levels, until the last is reached.</param>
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

/// <summary>After a match. It counts up as the points of quests fly to it.</summary>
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
    /// <summary>Full at the last level.</summary>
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
